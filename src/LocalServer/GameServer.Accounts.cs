using Thrift.Protocol;

namespace Pellorin.LocalServer;

// The accounts, each in a file of its own, and the world that they share.
public partial class GameServer
{
    const int LogsToKeep = 5;
    const int FirstId = 1001; // the ids below are the system's and the made-up players'

    static readonly TimeSpan pauseWhenDiskIsFull = TimeSpan.FromSeconds(2);

    string? folder;
    readonly List<Account> accounts = [];
    readonly Dictionary<string, byte[]> saved = [];

    public IReadOnlyList<Account> Accounts => accounts;

    /// <summary>
    /// The folder, while it cannot be written, as on a full disk: what is done meanwhile would end with this process. Any
    /// thread may ask.
    /// </summary>
    public string? UnwritableFolder { get; private set; }

    /// <summary>Neither it nor the version before can be read. What lies in the folder stays as it is.</summary>
    public string? DamagedFile { get; private set; }

    /// <summary>Makes an account for a new player, who logs in with its salt.</summary>
    /// <param name="city">The one that all begin with, if there is no other.</param>
    public Account Register(LoadData? city = null)
    {
        var player = city ?? Content.FoundCity();
        (player.DailyRewardIteration, player.DailyRewardLastCollected) = (1, Now); // the first present waits for the next day
        player.Id = accounts.Select(account => account.Player.Id).Append(FirstId - 1).Max() + 1;
        player.Name = $"player-{player.Id}"; // until he names his city
        player.Salt = MakeSecret();
        var account = new Account(new() { Player = player, Waiting = [] }, Content);
        accounts.Add(account);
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
        if (Directory.Exists(folder))
            foreach (var file in Directory.GetFiles(folder, "*.account*") // of some only the version before is left
                .Select(path => Path.GetFileName(path).Split('.')[0] + ".account").Distinct().Order(StringComparer.Ordinal))
                if (Read<AccountData>(file) is { } data)
                    accounts.Add(new(data, Content));
    }

    /// <summary>
    /// With his settings the player loses this machine's id, too. Then his cities follow him to the new one, but not those of
    /// others who play here from elsewhere. Some cities are older than the ids.
    /// </summary>
    void MoveTo(string device)
    {
        var last = World.Device ?? accounts.Find(account => account.Data.Device != null)?.Data.Device;
        foreach (var account in accounts.Where(account => account.Data.Device == null || account.Data.Device == last))
            account.Data.Device = device;
        World.Device = device;
    }

    /// <summary>The city that was last played on a device; of those that are older than such times the newest.</summary>
    public Account? FindLast(string device) =>
        accounts.Where(account => device != "" && account.Data.Device == device).OrderBy(account => account.Now).LastOrDefault();

    /// <summary>What the last server has kept in a file, or the version before; null when neither is there, or can be read.</summary>
    T? Read<T>(string file) where T : Record, new()
    {
        if (folder == null)
            return null;
        var path = Path.Combine(folder, file);
        var versions = new[] { path, PrivateFile.Before(path) }.Where(File.Exists).ToList();
        foreach (var version in versions)
            try
            {
                var record = ThriftCodec.FromBytes<T>(File.ReadAllBytes(version));
                if (version != versions[0])
                    File.Move(path, path + ".damaged", overwrite: true);
                return record;
            }
            catch (TProtocolException error)
            {
                Log.Error(error, version);
            }
        if (versions.Count > 0)
            (DamagedFile, folder) = (path, null);
        return null;
    }

    /// <summary>The logs that players have handed in lie in a folder of their own. Only the last few stay.</summary>
    public void KeepLog(string key, byte[] packed)
    {
        if (this.folder == null)
            return;
        var folder = Directory.CreateDirectory(Path.Combine(this.folder, "logs"));
        PrivateFile.Write(Path.Combine(folder.FullName, key + ".gz"), packed);
        foreach (var old in folder.GetFiles().OrderByDescending(file => file.LastWriteTimeUtc).Skip(LogsToKeep))
            old.Delete();
    }

    /// <summary>Writes what has changed. No answer goes before that: the client forgets what the server has.</summary>
    void SaveAccounts()
    {
        if (folder == null)
            return;
        try
        {
            foreach (var account in accounts)
            {
                account.Data.Ahead = time.Ahead;
                Save($"{account.Player.Id}.account", account.Data);
            }
            Save(WorldFile, World);
            UnwritableFolder = null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (UnwritableFolder == null)
                Log.Error(error, folder);
            UnwritableFolder = folder;
            timer.Change(pauseWhenDiskIsFull, Timeout.InfiniteTimeSpan); // the player may make room, and do nothing more
        }
    }

    void Save(string file, Record record)
    {
        var (path, data) = (Path.Combine(folder!, file), ThriftCodec.ToBytes(record));
        if (saved.TryGetValue(file, out var last) && data.AsSpan().SequenceEqual(last) && File.Exists(path)) // somebody may have tidied up
            return;
        Directory.CreateDirectory(folder!);
        PrivateFile.Write(path, data);
        saved[file] = data;
    }
}
