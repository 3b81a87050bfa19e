#pragma once

#include "ui/JMessageBox.h"

#include <memory>
#include <string>
#include <vector>

// What puzzles bring to the playfields of all shapes: their message boxes, and the name of the element that is wanted.
class PuzzleCommon : public DialogDelegate
{
public:
    ~PuzzleCommon() override;
    void dialogShown(Dialog* dialog, DialogTag tag) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

protected:
    void readTarget();
    void leaveTarget() const;    // as "k_puz_help_target_ele", for the screen that explains it

    bool needsWinBox() const;    // the puzzle has been solved, and nobody has said so yet
    void showWinBox();
    bool showRefusal(const std::string& command, const std::vector<std::string>& parameters);    // whether it was one
    void showNoFreeSlotBox();
    void showNotEnoughElementsBox();

private:
    static void addWinIcon(Dialog& box);

    std::unique_ptr<JMessageBox> winBox;    // made when it is first needed
    std::string targetElement;
};

// A playfield on which puzzles are solved.
template <class Playfield> class PuzzlePlayfield : public Playfield, public PuzzleCommon
{
public:
    void willAppear() override
    {
        Playfield::willAppear();
        readTarget();
    }
    void didAppear() override
    {
        Playfield::didAppear();
        if (needsWinBox())
            showWinBox();
    }
    void willDisappear() override
    {
        leaveTarget();
        Playfield::willDisappear();
    }
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override
    {
        return showRefusal(name, params) || Playfield::handleCommand(name, params);
    }
};
