namespace Pellorin.Store;

/// <summary>The client software of an advert network, which loads and shows videos.</summary>
/// <remarks>Callbacks never run before the called method has returned.</remarks>
interface IVideoNetwork
{
    /// <summary>Whether the advert network has loaded a video that can be shown.</summary>
    bool IsReady { get; }

    void Initialize(string account, Action initialized);

    /// <summary>
    /// Asks the advert network to load a video for the given placement, which is the network's name for a position in the game.
    /// </summary>
    /// <remarks>This is possible before the network is ready.</remarks>
    void Load(string placement);

    /// <summary>Shows the loaded advert video to the player.</summary>
    /// <param name="rewarded">Called when the player has watched the video to its end.</param>
    /// <param name="closed">Called afterwards, when the video has closed. Receives whether the player has watched it to its end.</param>
    void Show(Action? rewarded = null, Action<bool>? closed = null);

    /// <summary>Creates the client of an advert network, or returns null if this build of the game contains none.</summary>
    /// <remarks>At present only games on the local server have a client, which is simulated.</remarks>
    static IVideoNetwork? Open() => AppController.instance!.connection == AppConfig.Connection.local ? new LocalVideoNetwork() : null;
}
