/*
 * Checks what a script program sees of the game through global names such as _player and _game.
 * The base class sets up the session, Install starts an empty program, and Outcome runs the source
 * text and returns JSON or an error message.
 */
namespace Pellorin.Scripting;

public class JsHostBindingsTests : JsScriptTest
{
    /// <summary>
    /// Money is a whole number: 12.7 is stored as 12, and adding 1 gives 13. Assigning to the
    /// unknown name "storge" neither fails nor creates a property, so reading it gives null.
    /// </summary>
    [Theory]
    [InlineData("[_env, _clientVersion >= 10000, _market]", "[\"client\",true,\"cafebazaar\"]")]
    [InlineData("_getMetadata('absent')", "\"\"")]
    [InlineData("_setMetadata('k', 'v'); _getMetadata('k')", "\"v\"")]
    [InlineData("_game.getBuilding(99)", "null")]
    [InlineData("_game.getBuildingsOfType(102)", "[]")]
    [InlineData("_game.getBuildingType(102).type", "102")]
    [InlineData("_tutorial", "null")]
    [InlineData("_localize('a_key')", "\"a_key\"")]
    [InlineData("_timestamp()", "1798113600")]
    [InlineData("_player.money = 12.7; _player.money += 1; _player.money", "13")]
    [InlineData("_player.storge = 5; _player.storge", "null")]
    [InlineData("'money' in _player && !('Transform' in _player)", "true")]
    [InlineData("_player.metadata === _player.metadata", "true")]
    public void The_script_program_can_read_and_change_the_game(string source, string outcome)
    {
        Install("");

        Assert.Equal(outcome, Outcome(source));
    }

    [Fact]
    public void The_script_program_gets_the_current_buildings_of_the_city()
    {
        Player.instance!.buildings[7] = new Building();
        Install("");

        Assert.Equal("[7]", Outcome("_game.getBuildingIds()"));
        // The === shows that both ways to reach a building give the same script object, not two
        // wrappers.
        Assert.Equal("true", Outcome("_game.getBuilding(7) === _game.getBuildingsOfType(-1)[0]"));
    }
}
