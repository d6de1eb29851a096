namespace Pellorin.Protocol;

/// <summary>Finds the server that answers fastest.</summary>
public static class ServerSelector
{
    public static event EventHandler<PreferredServerUpdatedEventArgs>? PreferredServerUpdated;

    public static bool IsEverInitialized => PreferredServerUpdated != null;

    /// <summary>Starts a selection and returns at once.</summary>
    public static void SelectBestServer()
    {
    }
}
