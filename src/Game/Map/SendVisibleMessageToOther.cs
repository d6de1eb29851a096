namespace Pellorin.Map;

/// <summary>Receives a call when another object enters or leaves the camera's view.</summary>
public interface IObjectVisibilityHook
{
    void OnObjectVisible(SceneObject sender);

    void OnObjectInvisible(SceneObject sender);
}

/// <summary>Notifies another object when this object enters or leaves the camera's view.</summary>
/// <remarks>Nothing in the game uses this component.</remarks>
public sealed class SendVisibleMessageToOther : Component, IVisibilityHook
{
    public SceneObject? targetObject { get; init; }

    public bool sendOnBecameVisible { get; init; }

    public bool sendOnBecameInvisible { get; init; }

    public void OnVisible() => Send(sendOnBecameVisible, receiver => receiver.OnObjectVisible(SceneObject));

    public void OnInvisible() => Send(sendOnBecameInvisible, receiver => receiver.OnObjectInvisible(SceneObject));

    void Send(bool isWanted, Action<IObjectVisibilityHook> message)
    {
        if (!isWanted)
            return;
        var receivers = targetObject?.GetAll<IObjectVisibilityHook>().ToList() ?? [];
        if (receivers.Count == 0)
            Qeltlogger.LogError($"Nobody on {targetObject?.Name} wants to know whether {SceneObject.Name} is seen.");
        receivers.ForEach(message);
    }
}
