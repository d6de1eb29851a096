using System.Net;

namespace Pellorin.Engine;

/// <summary>The devices and services of the computer that the engine uses, such as screen, sound and network.</summary>
/// <remarks>
/// The desktop program sets real ones. The defaults show nothing, play nothing and are offline, so a test or a tool gets a whole
/// application with <c>new Platform { Clock = clock }</c>.
/// </remarks>
public sealed class Platform
{
    /// <summary>
    /// The clock of the whole game: frames, delays, tweens and awaited time-outs all use it. Tests replace it to control the time.
    /// </summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    public IGraphics Graphics { get; init; } = new NoGraphics();
    public ISoundOutput Sound { get; init; } = new NoSound();
    public IDevice Device { get; init; } = new NoDevice();

    /// <summary>
    /// A function that creates the handler for all HTTP requests of the game, which stores cookies in the given container.
    /// </summary>
    public Func<CookieContainer, HttpMessageHandler> OpenNetwork { get; init; } = _ => new NoNetwork();

    /// <summary>A function that creates a connection to a message broker, which the caller then has to open.</summary>
    public Func<IBrokerConnection> OpenBrokerConnection { get; init; } = () => new NoBrokerConnection();

    /// <summary>The folder where the game stores its own files on this computer: preferences, caches and logs.</summary>
    public string DataFolder { get; init; } = Path.Combine(Path.GetTempPath(), "pellorin-" + Guid.NewGuid().ToString("N"));

    /// <summary>The folder of the content that is delivered with the game, such as images and texts.</summary>
    public string ContentFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "content");
}
