#include <cstring>
#include <webkit2/webkit2.h>

// login_window TITLE PAGE MARKER
// Shows a login page and prints each address that it leads to, one a line. Ends with the first that holds the marker,
// or when the player closes the window. A program of its own, so that the game runs without a browser's libraries.

static void addressChanged(WebKitWebView* view, GParamSpec*, gpointer marker)
{
    const char* const address = webkit_web_view_get_uri(view);
    g_print("%s\n", address ? address : "");
    if (address && std::strstr(address, static_cast<const char*>(marker)))
        gtk_main_quit();
}

int main(int argc, char** argv)
{
    gtk_init(&argc, &argv);
    if (argc != 4)
        return 1;

    GtkWidget* const window = gtk_window_new(GTK_WINDOW_TOPLEVEL);
    gtk_window_set_title(GTK_WINDOW(window), argv[1]);
    gtk_window_set_default_size(GTK_WINDOW(window), 800, 700);
    g_signal_connect(window, "destroy", G_CALLBACK(gtk_main_quit), nullptr);

    // Cookies and passwords are gone when the window closes.
    GtkWidget* const view = webkit_web_view_new_with_context(webkit_web_context_new_ephemeral());
    g_signal_connect(view, "notify::uri", G_CALLBACK(addressChanged), argv[3]);
    gtk_container_add(GTK_CONTAINER(window), view);
    webkit_web_view_load_uri(WEBKIT_WEB_VIEW(view), argv[2]);

    gtk_widget_show_all(window);
    gtk_main();
}
