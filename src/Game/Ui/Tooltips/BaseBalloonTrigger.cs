namespace Pellorin.Ui;

/// <summary>
/// Shows and hides the balloon above a building, which displays for example a finished product. The balloon is created once and then
/// reused.
/// </summary>
public class BaseBalloonTrigger(MapElement owner, Func<SceneObject> balloonRendererTemplate) : DravelObject
{
    protected MapElement owner { get; } = owner;

    protected BaseBalloonRenderer? balloonRenderer { get; private set; }

    public virtual void InstantiateRenderer()
    {
        if (balloonRenderer == null)
        {
            var balloon = balloonRendererTemplate();
            balloonRenderer = balloon.Get<BaseBalloonRenderer>();
            owner.SceneObject.Add(balloon);
        }
        balloonRenderer?.SceneObject.Active = true;
    }

    public void DestroyRenderer()
    {
        balloonRenderer?.Release();
        balloonRenderer?.SceneObject.Active = false;
    }
}
