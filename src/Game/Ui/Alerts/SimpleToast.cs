namespace Pellorin.Ui;

/// <summary>A toast (a short message at the lower edge of the window) that can display any text of the game.</summary>
/// <remarks>The request for the toast contains the text key.</remarks>
public sealed class SimpleToast : DefaultToast
{
    public static SceneObject Build() => Build(new SimpleToast());

    public override void SetData(ToastQueueData request)
    {
        base.SetData(request);
        if (bundle?.TryGetValue("text", out var key) == true)
            bodyText.SetText(true, (string)key, bundle.TryGetValue("textParam", out var param) ? [param.ToString()] : []);
    }
}
