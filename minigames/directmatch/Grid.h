#pragma once

#include <array>
#include <vector>

namespace qv_directmatch
{

// Where a tile lies, from the top left.
struct Cell
{
    int column = -1, row = -1;    // none
    Cell operator+(const Cell& way) const { return {column + way.column, row + way.row}; }
    bool operator==(const Cell&) const = default;
};

struct Move
{
    Cell from, to;
};

// Up, right, down, left: whoever looks at a tile's neighbours does it in this order.
inline constexpr std::array<Cell, 4> neighbourDirections = {{{0, -1}, {1, 0}, {0, 1}, {-1, 0}}};

template <class T> class Grid
{
public:
    void clear() { cells.clear(); }
    void resize(int columns, int rows)
    {
        clear();
        cells.resize(columns);
        for (std::vector<T>& column : cells)
            column.resize(rows);
    }

    T& at(const Cell& cell) { return cells[cell.column][cell.row]; }
    const T& at(const Cell& cell) const { return cells[cell.column][cell.row]; }
    int width() const { return static_cast<int>(cells.size()); }
    int height() const { return cells.empty() ? 0 : static_cast<int>(cells[0].size()); }
    bool contains(const Cell& cell) const
    {
        return cell.column >= 0 && cell.row >= 0 && cell.column < width() && cell.row < height();
    }

private:
    std::vector<std::vector<T>> cells;    // by columns
};

}
