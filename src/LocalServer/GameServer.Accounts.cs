using Thrift.Protocol;

namespace Pellorin.LocalServer;

// The accounts, each in a file of its own, and the world that they share.
public partial class GameServer
{
    const int LogsToKeep = 5;
    const int FirstId = 1001; // the ids below are the system's and the made-up players'

    static readonly TimeSpan pauseWhenDiskIsFull = TimeSpan.FromSeconds(2);

    readonly string? _folder;
    readonly List<Account> _accounts = [];
    readonly Dictionary<string, byte[]> _saved = [];

    public IReadOnlyList<Account> Accounts => _accounts;

    /// <summary>
    /// The folder, while it cannot be written, as on a full disk: what is done meanwhile would end with this process. Any
    /// thread may ask.
    /// </summary>
    public string? UnwritableFolder { get; private set; }

    /// <summary>Makes an account for a new player, who logs in with its salt.</summary>
    /// <param name="city">The one that all begin with, if there is no other.</param>
    public Account Register(LoadData? city = null)
    {
        var player = city ?? Content.FoundCity();
        (player.DailyRewardIteration, player.DailyRewardLastCollected) = (1, Now); // the first present waits for the next day
        player.Id = _accounts.Select(account => account.Player.Id).Append(FirstId - 1).Max() + 1;
        player.Name = $"player-{player.Id}"; // until he names his city
        player.Salt = MakeSecret();
        var account = new Account(new() { Player = player, Waiting = [] }, Content);
        _accounts.Add(account);
        EnterFirstTribe(account);
        return account;
    }

    void EnterFirstTribe(Account account)
    {
        if (World.Tribes.Find(tribe => tribe.Name == Content.FirstTribe) is { } tribe)
            this.Join(tribe, account.Id, Content.FirstRole);
    }

    void ReadAccounts()
    {
        if (Directory.Exists(_folder))
            foreach (var file in Directory.GetFiles(_folder, "*.account*") // of some only the version before is left
                .Select(path => Path.GetFileName(path).Split('.')[0] + ".account").Distinct().Order(StringComparer.Ordinal))
                if (Read<AccountData>(file) is { } data)
                    _accounts.Add(new(data, Content));
    }

    /// <summary>What the last server has kept in a file, or the version before; null when neither can be read.</summary>
    T? Read<T>(string file) where T : Record, new()
    {
        if (_folder == null)
            return null;
        var path = Path.Combine(_folder, file);
        foreach (var version in new[] { path, PrivateFile.Before(path) }.Where(File.Exists))
            try
            {
                return ThriftCodec.FromBytes<T>(File.ReadAllBytes(version));
            }
            catch (TProtocolException error)
            {
                File.Move(version, version + ".damaged", overwrite: true);
                Log.Error(error, version);
            }
        return null;
    }

    /// <summary>The logs that players have handed in lie in a folder of their own. Only the last few stay.</summary>
    public void KeepLog(string key, byte[] packed)
    {
        if (_folder == null)
            return;
        var folder = Directory.CreateDirectory(Path.Combine(_folder, "logs"));
        PrivateFile.Write(Path.Combine(folder.FullName, key + ".gz"), packed);
        foreach (var old in folder.GetFiles().OrderByDescending(file => file.LastWriteTimeUtc).Skip(LogsToKeep))
            old.Delete();
    }

    /// <summary>Writes what has changed. No answer goes before that: the client forgets what the server has.</summary>
    void SaveAccounts()
    {
        if (_folder == null)
            return;
        try
        {
            foreach (var account in _accounts)
            {
                account.Data.Ahead = _time.Ahead;
                Save($"{account.Player.Id}.account", account.Data);
            }
            Save(WorldFile, World);
            UnwritableFolder = null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (UnwritableFolder == null)
                Log.Error(error, _folder);
            UnwritableFolder = _folder;
            _timer.Change(pauseWhenDiskIsFull, Timeout.InfiniteTimeSpan); // the player may make room, and do nothing more
        }
    }

    void Save(string file, Record record)
    {
        var (path, data) = (Path.Combine(_folder!, file), ThriftCodec.ToBytes(record));
        if (_saved.TryGetValue(file, out var saved) && data.AsSpan().SequenceEqual(saved) && File.Exists(path)) // somebody may have tidied up
            return;
        Directory.CreateDirectory(_folder!);
        PrivateFile.Write(path, data);
        _saved[file] = data;
    }
}
