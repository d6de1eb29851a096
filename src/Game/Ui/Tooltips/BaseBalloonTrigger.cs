namespace Pellorin.Ui;

/// <summary>Shows a balloon over a building. It is made once, and kept while it is hidden.</summary>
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
        balloonRenderer?.LetGo();
        balloonRenderer?.SceneObject.Active = false;
    }
}
