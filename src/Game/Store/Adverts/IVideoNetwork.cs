namespace Pellorin.Store;

/// <summary>An advert network's program on this device. It answers later, never within a call.</summary>
interface IVideoNetwork
{
    /// <summary>A video has been loaded.</summary>
    bool IsReady { get; }

    void Initialize(string account, Action initialized);

    /// <summary>May be asked for before the network is ready.</summary>
    /// <param name="placement">What the network calls the place where the video will show.</param>
    void Load(string placement);

    /// <param name="rewarded">The video was seen to its end.</param>
    /// <param name="closed">It is off the screen; afterwards, with whether it was seen to its end.</param>
    void Show(Action? rewarded = null, Action<bool>? closed = null);

    /// <summary>None is part of this build: only the game's own server has a stand-in.</summary>
    static IVideoNetwork? Open() => AppController.instance!.connection == AppConfig.Connection.local ? new LocalVideoNetwork() : null;
}
