/*
 * Checks the size and arrangement that ScreenFrame gives to pages and tabs. Show sets the window
 * size, builds a page on a canvas in the last open scene and runs one frame, so the boxes can be
 * measured when it returns. Tests that change data or visibility afterwards run another frame
 * before they measure again.
 */
namespace Pellorin.Ui;

/// <summary>Tests full-page screens in windows of different shapes.</summary>
public class PageTests : GameTest
{
    static SceneObject Show(int width, int height, params SceneObject[] parts)
    {
        ((NoGraphics)App.Platform.Graphics).ScreenSize = (width, height);
        var view = ScreenFrame.Page(new BaseScreen(), new("settings_title"), parts);
        App.Scenes.Open.Last().Add(new SceneObject("Canvas", Box.Fill()) { new Canvas(), view });
        App.Frame();
        return view.Find("Page")!;
    }

    /// <summary>
    /// The list fills whatever space it gets, so only the height of its rows tells the page how
    /// much content there is.
    /// </summary>
    static SceneObject Scrolling(float height) =>
        new("List", Box.Fill()) { new ScrollView(), new SceneObject("Rows", Box.Top(height)) };

    /// <summary>
    /// Rows of 400 give a page of 534 in both windows, which is 134 for the frame around them. With
    /// 5000 the window sets the limit: 720 - 44 = 676 and 1280 - 88 = 1192.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, 400, 1180, 534)]
    [InlineData(1280, 720, 5000, 1180, 676)]
    [InlineData(800, 1280, 400, 752, 534)]
    [InlineData(800, 1280, 5000, 752, 1192)]
    public void A_page_is_as_high_as_its_content_but_never_leaves_the_window(int width, int height, float list, float pageWidth,
        float pageHeight)
    {
        var page = Show(width, height, Scrolling(list));
        Assert.Equal((pageWidth, pageHeight), (page.Box.Width, page.Box.Height));
        // These parts are checked against the window and not the page.
        foreach (var part in (string[])["Ribbon", "Close"])
        {
            var area = page.Find(part)!.Box.WorldRectangle;
            Assert.True(area.Left >= 0 && area.Right <= width && area.Top <= height, $"{part} {area}");
        }
    }

    [Theory]
    [InlineData(1280, 720, false)]
    [InlineData(800, 1280, true)]
    public void Tabs_are_above_the_content_if_there_is_no_space_beside_it(int width, int height, bool isAbove)
    {
        var tabs = new ListUI(() => ScreenFrame.Tab(new BaseTabButtonItemRenderer()));
        var view = Show(width, height, ScreenFrame.Tabbed(tabs, Scrolling(100), Scrolling(400))).Find("Content/Tabbed")!;
        // The tabs get their data after the first layout, so another frame is needed to place
        // them.
        tabs.data = [1, 2, 3];
        App.Frame();
        var (rail, content) = (view.Find("Tabs")!.Box.WorldRectangle, view.Find("Content")!.Box.WorldRectangle);
        Assert.Equal(isAbove, rail.Bottom >= content.Top);
        Assert.Equal(!isAbove, rail.Right <= content.Left);
        // Tabs above the content share one line and thus one upper edge, while three tabs beside
        // it are stacked.
        Assert.Equal(isAbove ? 1 : 3, tabs.SceneObject.Children.Select(tab => tab.Box.WorldRectangle.Top).Distinct().Count());
    }

    [Fact]
    public void Switching_tabs_does_not_change_the_height_of_a_page()
    {
        // The height must not depend on which list is active. If only the active one counted, the
        // page would be low with 100 and would grow up to the window's limit with 5000.
        SceneObject few = Scrolling(100), many = Scrolling(5000);
        many.Active = false;
        var page = Show(1280, 900, ScreenFrame.Tabbed(new(() => ScreenFrame.Tab(new BaseTabButtonItemRenderer())), few, many));
        var height = page.Box.Height;
        (few.Active, many.Active) = (false, true);
        App.Frame();
        Assert.Equal(height, page.Box.Height);
    }
}
