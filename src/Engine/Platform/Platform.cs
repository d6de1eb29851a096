using System.Net;

namespace Pellorin.Engine;

/// <summary>
/// The devices and services of the machine that the engine uses. The desktop program sets real ones. The defaults show nothing, play
/// nothing and are offline, so a test or a tool gets a whole application with <c>new Platform { Clock = clock }</c>.
/// </summary>
public sealed class Platform
{
    /// <summary>The one clock: frames, delays, tweens and awaited time-outs all run on it.</summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    public IGraphics Graphics { get; init; } = new NoGraphics();
    public ISoundOutput Sound { get; init; } = new NoSound();
    public IDevice Device { get; init; } = new NoDevice();

    /// <summary>Creates the handler that sends all HTTP requests and keeps the given cookies.</summary>
    public Func<CookieContainer, HttpMessageHandler> OpenNetwork { get; init; } = _ => new NoNetwork();

    /// <summary>Creates a connection to a message broker. The caller connects it.</summary>
    public Func<IBrokerConnection> OpenBrokerConnection { get; init; } = () => new NoBrokerConnection();

    /// <summary>The game's own folder on this machine: preferences, caches, logs.</summary>
    public string DataFolder { get; init; } = Path.Combine(Path.GetTempPath(), "pellorin-" + Guid.NewGuid().ToString("N"));

    /// <summary>The folder of the content that ships with the game.</summary>
    public string ContentFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "content");
}
