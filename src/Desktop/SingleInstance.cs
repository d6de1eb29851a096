using System.IO.Pipes;
using System.Security.Cryptography;
using System.Text;

namespace Pellorin.Desktop;

/// <summary>Ensures that only one game runs with the same data folder.</summary>
/// <remarks>
/// A game that is started later passes the link that it should open to the first game, and exits. Each game keeps the whole city in memory.
/// If two games used the same files, the last one to write would overwrite the changes of the other.
/// </remarks>
sealed class SingleInstance : IDisposable
{
    static readonly TimeSpan timeout = TimeSpan.FromSeconds(10);

    readonly string folder;
    readonly CancellationTokenSource end = new();
    // The operating system releases this lock when the process ends, even after a crash.
    FileStream? turn;

    public SingleInstance(string folder)
    {
        this.folder = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));
        IsFirst = Enter();
    }

    /// <summary>Whether no other game is running with the same data folder.</summary>
    public bool IsFirst { get; private set; }

    /// <summary>
    /// Lets the game that is already running open the link with which this game was started. Returns whether that game has opened the link.
    /// </summary>
    /// <remarks>If the running game exits instead, this game becomes the first one.</remarks>
    public bool HandOver(string link)
    {
        using var giveUp = new CancellationTokenSource(timeout);
        try
        {
            while (!IsFirst && !giveUp.IsCancellationRequested)
            {
                if (Tell(link, giveUp.Token).GetAwaiter().GetResult())
                    return true;
                IsFirst = Enter();
            }
        }
        catch (UnauthorizedAccessException)
        {
            // Another user of this computer has started the running game, so it does not accept the link.
        }
        return false;
    }

    /// <summary>
    /// Calls <paramref name="open"/> whenever another game is started with the same data folder, with the link that the other game should
    /// open.
    /// </summary>
    /// <remarks>An empty link only brings this game's window to the front.</remarks>
    public void Listen(Action<string> open) => Task.Run(() => Answer(open)).LogFailure(this);

    public void Dispose()
    {
        end.Cancel();
        turn?.Dispose();
    }

    bool Enter()
    {
        try
        {
            Directory.CreateDirectory(folder);
            turn = PrivateFile.TryLock(Path.Combine(folder, "game.lock"));
            return turn != null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // If the lock file cannot be created, for example on a full disk, the game must start anyway.
            Log.Error(error, folder);
            return true;
        }
    }

    /// <summary>The name of the pipe over which two running games communicate.</summary>
    /// <remarks>
    /// It is derived from the path of the data folder, because a locked file cannot be read. Only on Linux are paths case-sensitive.
    /// </remarks>
    string Address => "pellorin-" + Convert.ToHexStringLower(
        SHA256.HashData(Encoding.UTF8.GetBytes(OperatingSystem.IsLinux() ? folder : folder.ToUpperInvariant())))[..16];

    /// <summary>Sends a link to the game that is already running. Returns whether that game has answered.</summary>
    async Task<bool> Tell(string link, CancellationToken giveUp)
    {
        try
        {
            using var line = new NamedPipeClientStream(".", Address, PipeDirection.InOut,
                PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
            await line.ConnectAsync(TimeSpan.FromSeconds(0.2), giveUp);
            await line.WriteAsync(Encoding.UTF8.GetBytes(link + "\n"), giveUp);
            using var answer = new StreamReader(line);
            // A suspended process receives the link but does not answer. Then the link has not been opened.
            if ((await answer.ReadLineAsync(giveUp))?.Split(' ', 2) is not [var process, var display])
                return false;
            if (display != DesktopDevice.Display)
                Log.Warning($"The game is already running on the display \"{display}\". To play here, end it first: kill {process}");
            return true;
        }
        catch (Exception error) when (error is IOException or TimeoutException or OperationCanceledException)
        {
            return false;
        }
    }

    /// <summary>Receives the links of games that are started later, and answers with the process id and the display of this game.</summary>
    async Task Answer(Action<string> open)
    {
        while (!end.IsCancellationRequested)
            try
            {
                using var line = new NamedPipeServerStream(Address, PipeDirection.InOut, maxNumberOfServerInstances: 1,
                    PipeTransmissionMode.Byte, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
                try
                {
                    await line.WaitForConnectionAsync(end.Token);
                }
                catch (UnauthorizedAccessException)
                {
                    continue; // Another user of this computer has started a game with the same data folder.
                }
                using var giveUp = CancellationTokenSource.CreateLinkedTokenSource(end.Token);
                giveUp.CancelAfter(timeout);
                using var question = new StreamReader(line);
                if (await question.ReadLineAsync(giveUp.Token) is not { } link)
                    continue;
                var opened = new TaskCompletionSource();
                App.MainThread.Run(() =>
                {
                    open(link);
                    opened.SetResult();
                });
                await opened.Task.WaitAsync(giveUp.Token);
                await line.WriteAsync(Encoding.UTF8.GetBytes($"{Environment.ProcessId} {DesktopDevice.Display}\n"), giveUp.Token);
            }
            catch (Exception error) when (error is IOException or OperationCanceledException)
            {
                // Ignore this connection: the other game has closed it or does not answer, or this game ends.
            }
    }
}
