using Pellorin.Engine;
using Pellorin.Protocol;
using Thrift.Protocol;

namespace Pellorin.LocalServer;

// The accounts, each in a file of its own.
public partial class GameServer
{
    const int FirstId = 1001; // the ids below are the system's and the made-up players'

    readonly string? _folder;
    readonly List<Account> _accounts = [];
    readonly Dictionary<Account, byte[]> _saved = [];

    public IReadOnlyList<Account> Accounts => _accounts;

    /// <summary>Makes an account for a new player, who logs in with its salt.</summary>
    public Account Register()
    {
        var player = Content.FoundCity();
        player.Id = _accounts.Select(account => account.Player.Id).Append(FirstId - 1).Max() + 1;
        player.Salt = MakeSecret();
        var account = new Account(new() { Player = player, Waiting = [] }, Content);
        _accounts.Add(account);
        return account;
    }

    void ReadAccounts()
    {
        if (!Directory.Exists(_folder))
            return;
        foreach (var path in Directory.GetFiles(_folder, "*.account").Order(StringComparer.Ordinal))
            try
            {
                _accounts.Add(new(ThriftCodec.FromBytes<AccountData>(File.ReadAllBytes(path)), Content));
            }
            catch (TProtocolException error)
            {
                File.Move(path, path + ".damaged", overwrite: true);
                Log.Error(error, path);
            }
    }

    /// <summary>Writes what has changed. No answer goes before that: the client forgets what the server has.</summary>
    void SaveAccounts()
    {
        if (_folder == null)
            return;
        try
        {
            foreach (var account in _accounts)
                Save(account);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(error, _folder); // a full disk must not stop the game; the next answer tries again
        }
    }

    void Save(Account account)
    {
        var data = ThriftCodec.ToBytes(account.Data);
        if (_saved.TryGetValue(account, out var saved) && data.AsSpan().SequenceEqual(saved))
            return;
        Directory.CreateDirectory(_folder!);
        PrivateFile.Write(Path.Combine(_folder!, $"{account.Player.Id}.account"), data);
        _saved[account] = data;
    }
}
