using System.Net;

namespace Pellorin.Engine;

/// <summary>
/// What the engine needs of the machine. The window's program fills in real devices; what is left out is silent and
/// invisible, so a test or a tool gets a whole application with <c>new Platform { Clock = handMoved }</c>.
/// </summary>
public sealed class Platform
{
    /// <summary>The one clock: frames, delays, tweens and awaited time-outs all run on it.</summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    public IGraphics Graphics { get; init; } = new NoGraphics();
    public ISoundOutput Sound { get; init; } = new NoSound();
    public IDevice Device { get; init; } = new NoDevice();

    /// <summary>Opens the way to the network, which keeps the given cookies. All that speaks HTTP sends through it.</summary>
    public Func<CookieContainer, HttpMessageHandler> OpenNetwork { get; init; } =
        cookies => new SocketsHttpHandler { CookieContainer = cookies, Proxy = new OutwardProxy() };

    /// <summary>Makes a line to a message broker, which is yet to be connected.</summary>
    public Func<IMessageLine> OpenMessageLine { get; init; } = () => new MqttLine();

    /// <summary>The game's own folder on this machine: preferences, caches, logs.</summary>
    public string DataFolder { get; init; } = Path.Combine(Path.GetTempPath(), "pellorin-" + Guid.NewGuid().ToString("N"));

    /// <summary>The folder of the content that ships with the game.</summary>
    public string ContentFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "content");
}
