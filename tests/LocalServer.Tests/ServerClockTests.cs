namespace Pellorin.LocalServer;

/// <summary>Tests the server while the computer's clock is wrong.</summary>
public sealed class ServerClockTests : ServerTest
{
    const int Minute = 60, Hour = 60 * Minute, Day = 24 * Hour, Year = 365 * Day;

    LoadData player = null!;

    int MachineTime => (int)Clock.GetUtcNow().ToUnixTimeSeconds();

    [Theory]
    [InlineData(4 * Hour)]
    [InlineData(30 * Day)]
    [InlineData(400 * Day + 0.7)]
    [InlineData(-4 * Hour)]
    [InlineData(-Year - 0.7)]
    public async Task The_servers_time_never_goes_back_when_the_clock_changes(double wrongBy)
    {
        foreach (var isClosed in new[] { false, true })
        {
            player = await Post<LoadData>("player/signup");
            await SetClock(wrongBy, isClosed);
            await Pass(5 * Minute, isClosed: false);
            await SetClock(-wrongBy, isClosed);
            await Pass(3 * Hour, isClosed);
            await Pass(3 * Hour, isClosed);

            await Pass((int)Math.Abs(wrongBy) + Day, isClosed: true);
            RestartServer();
            Assert.Equal(MachineTime, Server.Now); // By now, the computer's clock has caught up with the server's time.
            Assert.InRange(Server.World.Acts.Single(act => act.Name is "openRace" or "rewardRace").Time, Server.Now, Server.Now + 7 * Day);
        }
    }

    [Fact]
    public async Task Correcting_the_clock_and_closing_the_game_at_once_loses_no_time()
    {
        Clock.MoveDate(30 * Day);
        player = await Post<LoadData>("player/signup");
        Clock.MoveDate(-30 * Day);
        await Pass(8 * Hour, isClosed: true);
    }

    /// <summary>The server's timer counts only the time that has passed, so it does not notice the jump.</summary>
    [Fact]
    public async Task After_a_jump_of_the_clock_the_server_carries_out_overdue_actions()
    {
        await Post<LoadData>("player/signup");
        Clock.MoveDate(30 * Day);
        await Post<NetworkResultData>("event/timesync");
        Assert.DoesNotContain(Server.World.Acts, act => act.Time < Server.Now);
    }

    [Fact]
    public async Task A_lost_world_file_does_not_turn_back_the_servers_time()
    {
        await Post<LoadData>("player/signup");
        Clock.MoveDate(30 * Day);
        player = await Post<LoadData>("player/signup");
        var last = Server.Now;
        Clock.MoveDate(-30 * Day);
        foreach (var file in Directory.GetFiles(Folder, "world*"))
            File.Delete(file);
        RestartServer();
        Assert.Equal(last, Server.Now);
    }

    /// <summary>
    /// Changes the computer's clock by the given number of seconds. The game then logs in again, as it does when it notices the change.
    /// </summary>
    async Task SetClock(double seconds, bool isClosed)
    {
        var last = Server.Now;
        Clock.MoveDate(seconds);
        if (isClosed)
            RestartServer();
        Assert.InRange(Server.Now, last, Math.Max(last, MachineTime) + 2);
        await LogIn(player.Salt);
    }

    async Task Pass(int seconds, bool isClosed)
    {
        var before = Server.Now;
        if (isClosed)
            Server.Dispose();
        Clock.Advance(TimeSpan.FromSeconds(seconds));
        if (isClosed)
            RestartServer();
        if (seconds < Day)
            Assert.InRange(Server.Now, before + seconds, before + seconds + 2);
        await LogIn(player.Salt);
    }
}
