using Thrift.Protocol;

namespace Pellorin.LocalServer;

// Loads and saves the accounts, each in its own file, and the data that all players share.
public partial class GameServer
{
    const int LogsToKeep = 5;
    const int FirstId = 1001; // Lower ids belong to the system and to simulated players.

    static readonly TimeSpan pauseWhenDiskIsFull = TimeSpan.FromSeconds(2);

    string? folder;
    readonly List<Account> accounts = [];
    readonly Dictionary<string, byte[]> saved = [];

    public IReadOnlyList<Account> Accounts => accounts;

    /// <summary>
    /// The folder with the saved accounts if the server currently cannot write to it, for example because the disk is full. Otherwise null.
    /// </summary>
    /// <remarks>
    /// Until the folder is writable again, new changes would be lost with the process. Any thread may read this property.
    /// </remarks>
    public string? UnwritableFolder { get; private set; }

    /// <summary>
    /// The path of a saved file that cannot be read, because neither the file nor its backup is intact. Null if there is no such file.
    /// </summary>
    /// <remarks>If there is one, the server leaves the folder unchanged.</remarks>
    public string? DamagedFile { get; private set; }

    /// <summary>Creates an account for a new player.</summary>
    /// <remarks>The player's game logs in with the salt of the new account, which is a secret key.</remarks>
    /// <param name="city">The city of the new player, or null for the usual first city.</param>
    public Account Register(LoadData? city = null)
    {
        var player = city ?? Content.CreateCity();
        // A daily present counts as collected now, so a new player gets the first one after a day.
        (player.DailyRewardIteration, player.DailyRewardLastCollected) = (1, Now);
        player.Id = accounts.Select(account => account.Player.Id).Append(FirstId - 1).Max() + 1;
        player.Name = $"player-{player.Id}"; // A temporary name, until the player enters a name for the city.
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
            foreach (var file in Directory.GetFiles(folder, "*.account*") // Includes the backups, because the file itself may be missing.
                .Select(path => Path.GetFileName(path).Split('.')[0] + ".account").Distinct().Order(StringComparer.Ordinal))
                if (Read<AccountData>(file) is { } data)
                    accounts.Add(new(data, Content));
    }

    /// <summary>Assigns the accounts that were last used on this computer to the computer's new device id.</summary>
    /// <remarks>
    /// The id changes when the player loses the game's settings. Accounts of players who connect from other devices keep their ids.
    /// Accounts from versions without device ids also get the new id.
    /// </remarks>
    void MoveTo(string device)
    {
        var last = World.Device ?? accounts.Find(account => account.Data.Device != null)?.Data.Device;
        foreach (var account in accounts.Where(account => account.Data.Device == null || account.Data.Device == last))
            account.Data.Device = device;
        World.Device = device;
    }

    /// <summary>Returns the account that was used last on the device with the given id, or null if there is none.</summary>
    /// <remarks>If the times are unknown in old files, returns the newest account.</remarks>
    public Account? FindLast(string device) =>
        accounts.Where(account => device != "" && account.Data.Device == device).OrderBy(account => account.Now).LastOrDefault();

    /// <summary>
    /// Reads a saved record from a file or, if the file is damaged or missing, from its backup. Returns null if neither can be read.
    /// </summary>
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

    /// <summary>Saves a compressed log file that a player has sent, and deletes all but the newest few log files.</summary>
    /// <param name="key">The name of the new file, without its extension.</param>
    public void KeepLog(string key, byte[] packed)
    {
        if (folder == null)
            return;
        var logs = Directory.CreateDirectory(Path.Combine(folder, "logs"));
        PrivateFile.Write(Path.Combine(logs.FullName, key + ".gz"), packed);
        foreach (var old in logs.GetFiles().OrderByDescending(file => file.LastWriteTimeUtc).Skip(LogsToKeep))
            old.Delete();
    }

    /// <summary>Saves all changes to the accounts and to the data that all players share.</summary>
    /// <remarks>
    /// This must happen before a response is sent, because the client then deletes the events that the server has received.
    /// </remarks>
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
            // Try again after a pause. The player may free some disk space, but do nothing in the game that would save again.
            timer.Change(pauseWhenDiskIsFull, Timeout.InfiniteTimeSpan);
        }
    }

    void Save(string file, Record record)
    {
        var (path, data) = (Path.Combine(folder!, file), ThriftCodec.ToBytes(record));
        // Also check that the file still exists, because the user may have deleted it.
        if (saved.TryGetValue(file, out var last) && data.AsSpan().SequenceEqual(last) && File.Exists(path))
            return;
        Directory.CreateDirectory(folder!);
        PrivateFile.Write(path, data);
        saved[file] = data;
    }
}
