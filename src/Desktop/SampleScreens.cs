/*
 * Builds a view around a screen with ScreenFrame and passes both to Open, which adds the view to
 * the navigator's scene object before it pushes the screen.
 */
using Pellorin.Engine;
using Pellorin.Map;
using Pellorin.Ui;

namespace Pellorin.Desktop;

/// <summary>A screen of each shape, with as much in it as fits.</summary>
static class SampleScreens
{
    const string LongText = "mapvisit_player_not_available_message";

    public static void OpenPage()
    {
        var screen = new BaseScreen();
        Open(screen, ScreenFrame.Page(screen, new("settings"), Kit.Paragraph(new(LongText)), Kit.Icon("logo-planet", 300)));
    }

    public static void OpenSheet()
    {
        var screen = new LinkedMapElementScreen();
        // The sheet is opened for a map element, so the city must have at least one small house,
        // or taking the first one fails.
        var house = SceneManager.instance!.mapElements.GetAll(MapElement.Type.smallHouse)[0];
        Open(screen, ScreenFrame.Sheet(screen,
            Kit.Icon("money", 96), Kit.Paragraph(new(LongText)), Kit.Button("green", new("retry_button"), new())), new(house, null));
    }

    static void Open(BaseScreen screen, SceneObject view, ScreenArgs? args = null)
    {
        view.Active = false;
        Navigator.instance!.SceneObject.Add(view);
        Navigator.instance.Push(screen, args);
    }
}
