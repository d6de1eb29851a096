namespace Pellorin.Engine;

public class SolidDrawingTests
{
    static readonly Dictionary<string, string> palette = new() { ["leaf"] = "#40c060", ["pink"] = "#ff80c0" };

    static string Draw(string text, string tree = "ball 0 1 0 0.5 leaf") =>
        SolidDrawing.ToSvg("house", text, palette, name => name == "tree" ? tree : null);

    [Fact]
    public void The_footprints_centre_is_the_origin_and_a_tile_is_a_diamond()
    {
        var svg = Draw("size 2 2\nplate 0 0 0 2 2 leaf");
        Assert.Contains("d='M0,64 90.5,0 0,-64 -90.5,0Z'", svg);
    }

    [Fact]
    public void Slots_become_named_groups_with_their_pivot()
    {
        var svg = Draw("slot wall\nbox 0 0 0 1 1 1 leaf\nslot flag 0 1 0\nbox 0 1 0 1 1 1 leaf");
        Assert.Contains("<g id='wall' data-pivot='0,0'>", svg);
        Assert.Contains("<g id='flag' data-pivot='0,-45.3'>", svg);
    }

    [Fact]
    public void Another_drawing_can_be_used_smaller_and_in_other_colours()
    {
        Assert.Contains("rx='16'", Draw("use tree 1 0 0 scale=0.5"));
        Assert.Equal(Draw("use tree 0 0 0", tree: "ball 0 1 0 0.5 pink"), Draw("use tree 0 0 0 leaf=pink"));
    }

    [Fact]
    public void Each_tile_of_new_land_is_a_slot_that_tells_its_place()
    {
        Assert.Contains("<g id='F0X0Y0' data-pivot='0,0'>", Draw("size 1 1\ntiles 1 1 tree"));
        Assert.Contains("<g id='F0X1Y0'", Draw("size 2 1\ntiles 2 1 tree"));
    }

    [Theory]
    [InlineData("box 0 0 0 1 1 1 mauve", "there is no colour \"mauve\"")]
    [InlineData("\nblob 1 2 3", "house, line 2 (blob 1 2 3): there is no shape")]
    [InlineData("box 0 0 leaf", "house, line 1")]
    [InlineData("use tree 0 0 0", "\"tree\" uses itself", "use tree 0 0 0")]
    [InlineData("use moon 0 0 0", "there is no drawing \"moon\"")]
    [InlineData("# nothing", "empty")]
    public void A_line_that_cannot_be_read_is_named(string text, string message, string tree = "ball 0 1 0 0.5 leaf")
    {
        var error = Assert.Throws<FormatException>(() => Draw(text, tree));
        Assert.Contains(message, error.Message);
    }
}
