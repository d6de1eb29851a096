using System.IO.Pipes;
using System.Security.Cryptography;
using System.Text;

namespace Pellorin.Desktop;

/// <summary>
/// One game at a time plays in a data folder: each keeps the whole city in memory, and the last to write would win. Whoever
/// comes second hands his link to the first.
/// </summary>
sealed class OnlyGame : IDisposable
{
    static readonly TimeSpan patience = TimeSpan.FromSeconds(10);

    readonly string folder;
    readonly CancellationTokenSource end = new();
    FileStream? turn; // the system frees it when the process dies

    public OnlyGame(string folder)
    {
        this.folder = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));
        IsFirst = Enter();
    }

    /// <summary>No other game plays here.</summary>
    public bool IsFirst { get; private set; }

    /// <summary>Waits until the other game has opened the link. If it ends instead, this one is the first.</summary>
    public bool HandOver(string link)
    {
        using var giveUp = new CancellationTokenSource(patience);
        while (!IsFirst && !giveUp.IsCancellationRequested)
        {
            if (Tell(link, giveUp.Token).GetAwaiter().GetResult())
                return true;
            IsFirst = Enter();
        }
        return false;
    }

    /// <summary>Takes the links of those who come later. "" only asks for the window.</summary>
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
            Log.Error(error, folder); // a full disk must not stop the game
            return true;
        }
    }

    /// <summary>A file that is locked cannot be read, so the address is made of the folder's name. Only on Linux its case matters.</summary>
    string Address => "pellorin-" + Convert.ToHexStringLower(
        SHA256.HashData(Encoding.UTF8.GetBytes(OperatingSystem.IsLinux() ? folder : folder.ToUpperInvariant())))[..16];

    async Task<bool> Tell(string link, CancellationToken giveUp)
    {
        try
        {
            using var line = new NamedPipeClientStream(".", Address, PipeDirection.InOut, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
            await line.ConnectAsync(TimeSpan.FromSeconds(0.2), giveUp);
            await line.WriteAsync(Encoding.UTF8.GetBytes(link + "\n"), giveUp);
            using var answer = new StreamReader(line);
            // a stopped process takes what is written, but does not answer
            if ((await answer.ReadLineAsync(giveUp))?.Split(' ', 2) is not [var process, var display])
                return false;
            if (display != Machine.Display)
                Log.Warning($"The game runs already, on the display \"{display}\"; to play here, end it with: kill {process}");
            return true;
        }
        catch (Exception error) when (error is IOException or TimeoutException or OperationCanceledException)
        {
            return false;
        }
    }

    async Task Answer(Action<string> open)
    {
        while (!end.IsCancellationRequested)
            try
            {
                using var line = new NamedPipeServerStream(Address, PipeDirection.InOut, maxNumberOfServerInstances: 1,
                    PipeTransmissionMode.Byte, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
                await line.WaitForConnectionAsync(end.Token);
                using var giveUp = CancellationTokenSource.CreateLinkedTokenSource(end.Token);
                giveUp.CancelAfter(patience);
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
                await line.WriteAsync(Encoding.UTF8.GetBytes($"{Environment.ProcessId} {Machine.Display}\n"), giveUp.Token);
            }
            catch (Exception error) when (error is IOException or OperationCanceledException)
            {
                // whoever asked has gone
            }
    }
}
