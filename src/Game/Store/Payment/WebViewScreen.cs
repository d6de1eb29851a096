namespace Pellorin.Store;

/// <summary>The screen that is open while the player pays on a web page.</summary>
/// <remarks>The screen closes when the payment has ended or the player cancels it.</remarks>
public sealed class WebViewScreen : BaseScreen
{
    readonly IWebView webViewObject = new ExternalBrowser();

    public static SceneObject Build()
    {
        var screen = new WebViewScreen();
        return ScreenFrame.Page(screen, new("purchase_title"), new SceneObject("Waiting", Box.Fill())
        {
            new Column { Spacing = 24, Align = Anchor.Center },
            Kit.Icon("pack-gems-4", 260, 220),
            Kit.Paragraph(new("webview_menu_description")),
            new SceneObject("Buttons", Box.Top(76))
            {
                new Row { Align = Anchor.Center }, Kit.Button("red", new("cancel_button"), new(screen.Close)),
            },
        });
    }

    public override void Open(ScreenArgs? args)
    {
        SceneManager.instance!.DispatchEarthTouch(passTrainingLock: false);
        base.Open(args);
        WebViewManager.Instance?.LaunchWebViewPayment((StorePack)payload!["storePack"], webViewObject);
    }

    /// <summary>Reports the purchase as canceled if the payment has not ended when the screen closes.</summary>
    public override void Closed() => WebViewManager.Instance?.WebViewClosedByUser();
}
