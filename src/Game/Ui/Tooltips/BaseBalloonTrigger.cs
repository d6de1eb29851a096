namespace Pellorin.Ui;

/// <summary>Shows and hides the balloon above a building, for example a balloon with a finished product.</summary>
/// <remarks>The balloon is created once and then reused.</remarks>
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
