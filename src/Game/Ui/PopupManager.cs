/*
 * Keeps the open popups in one list, oldest first: adding appends to it, and the removing methods
 * here all end in Remove.
 */
using Pellorin.Core;
using Pellorin.Engine;

namespace Pellorin.Ui;

/// <summary>Owns the open popups.</summary>
public sealed class PopupManager : DravelObject
{
    public enum PopupType
    {
        none = 0,
        simpleConfirm = 1,
        confirmList = 3,
        confirmList2 = 4,
        mentorConfirm = 6,
        userPass = 16,
        dailyReward = 21,
        serverMessage = 32,
        noInternetConnection = 41,
    }

    public static PopupManager? instance => Single<PopupManager>.Instance;

    /// <summary>The oldest first.</summary>
    public List<BasePopup> openPopups { get; } = [];

    /// <summary>Opens a popup with its data, as a rule a dictionary. Subscribe to its events afterwards.</summary>
    public BasePopup Add(PopupType type, object? data = null)
    {
        var popup = new BaseConfirmPopup { type = type };
        // Open runs before the popup joins the list, so an exception in it leaves no entry behind.
        popup.Open(data);
        openPopups.Add(popup);
        return popup;
    }

    public void RemoveWithAnimation(PopupType type)
    {
        // Of several popups with this type, only the newest closes; without one, nothing happens.
        if (openPopups.FindLast(popup => popup.type == type) is { } popup)
            Remove(popup);
    }

    public void RemoveLast()
    {
        if (openPopups.Count > 0)
            Remove(openPopups[^1]);
    }

    public void RemoveAll()
    {
        // The count is read anew each round, so popups that a close handler adds are closed too.
        while (openPopups.Count > 0)
            RemoveLast();
    }

    void Remove(BasePopup popup)
    {
        // Must precede Closed, whose handlers then no longer find this popup in the list.
        openPopups.Remove(popup);
        popup.Closed();
    }
}
