/*
 * Covers record behavior that the tests over all record types leave out: text forms, default
 * values, updates, malformed or deeply nested data, and equality. Most tests build a record in
 * code, pass it through ThriftCodec or one of its own methods, and compare the result with a
 * literal. They share no state, so each can be read and changed alone.
 */
using System.Text.Json;
using Pellorin.Scripting.Syntax;
using Thrift.Protocol;

namespace Pellorin.Protocol;

public class RecordTests
{
    [Fact]
    public void ToString_lists_all_fields_that_are_set_in_the_order_of_declaration()
    {
        Assert.Equal("BuildingData(Id: 12, Type: 203, Status: 0, X: 40, Y: 17)", new BuildingData(12, 203, 0, 40, 17).ToString());

        // A reference set to null counts as not set, so PhotoUrl is absent from the expected text.
        // CurrentValue and CreatedAt are never assigned either, but as numbers they appear with 0.
        var owner = new PlayerRecord(7, "Sara") { PhotoUrl = null };
        Assert.Equal(
            "DonationRequest(Product: 3, CurrentValue: 0, MaxValue: 5, CreatedAt: 0, IsCollected: True, "
            + "Owner: PlayerRecord(Id: 7, Name: Sara))",
            new DonationRequest { Product = 3, MaxValue = 5, IsCollected = true, Owner = owner }.ToString());

        // A list shows only its type name, not its elements.
        Assert.Equal("StringList(StringArray: List)", new StringList(["a"]).ToString());
    }

    [Fact]
    public void Secrets_do_not_appear_in_the_text_forms_of_a_record()
    {
        // Name is the only readable value here, which shows that masking is done per field and not
        // for the whole record.
        var login = new LoginRequestData { Name = "Sara", Salt = "secret", Password = "secret", Phone = "secret" };
        Assert.Contains("Salt: ***, Name: Sara, Password: ***", login.ToString());
        Assert.DoesNotContain("secret", login.ToString());

        var data = new LoadData
        {
            Name = "Sara",
            Salt = "secret",
            PhoneNumber = "secret",
            EmailAddress = "secret",
            ScriptAST = new Script { Version = "secret" },
            SettingsData = new SettingsLoadData(new() { ["push.token"] = "secret" }, true, 1),
        };
        // The general JSON serializer does not go through ToString, so secrets must be hidden from
        // it separately, including those in the nested script and settings.
        var dump = JsonSerializer.Serialize(data);
        Assert.Contains("Sara", dump);
        Assert.DoesNotContain("secret", dump);
    }

    [Fact]
    public void Unchanged_default_values_are_written_and_apply_to_missing_fields()
    {
        // Every argument here is a default such as 0, 1, "" or an empty list, so the assertion
        // below shows that defaults are not left out when writing.
        var sent = new LoadData(1, "", "", 0, 0, 0, 0, 1, "", 0, true, "", "", 0, 0, [], [], [], [], [], [], [], [], 0,
            new([], true, 0), false);
        var json = ThriftCodec.ToJson(sent);
        Assert.Contains("""
            "150":{"lst":["str",0]},"160":{"i32":0},"161":{"i32":0},"162":{"i32":0}}
            """, json);

        // Cuts fields 150 and 160 out of the JSON. The reader must then supply the empty list
        // itself and still report globalDiscount as set. The cut text has to match the written
        // JSON exactly, otherwise Replace changes nothing and the test proves nothing.
        var received = ThriftCodec.FromJson<LoadData>(json.Replace("""
            "150":{"lst":["str",0]},"160":{"i32":0},
            """, ""));
        Assert.Empty(received.PurchasedSingleUseBundles!);
        Assert.True(received.IsSet.globalDiscount);
    }

    [Fact]
    public void An_update_keeps_missing_fields_and_replaces_lists()
    {
        var member = new PlayerRecord(1, "Sara");
        var tribe = new TribeData { Name = "Old", Description = "", Members = [member, member], HasEnrolledForCoop = 1 };
        // The update leaves HasEnrolledForCoop unset, so the old 1 stays. Members goes from two
        // entries to one; appending would give three.
        ThriftCodec.Update(tribe, ThriftCodec.ToBytes(new TribeData { Name = "New", Description = "", Members = [member] }));

        Assert.Equal(("New", 1, 1), (tribe.Name, tribe.Members.Count, tribe.HasEnrolledForCoop));
    }

    [Fact]
    public void A_repeated_key_of_a_map_keeps_its_last_value()
    {
        // The map announces two entries, and both must be consumed even though they share the key
        // "a".
        var settings = ThriftCodec.FromJson<ProfileSettingsData>("""{"800":{"map":["str","str",2,{"a":"1","a":"2"}]}}""");
        Assert.Equal("2", Assert.Single(settings.Data).Value);
    }

    [Fact]
    public void A_record_type_with_fewer_fields_reads_the_data_of_a_larger_one()
    {
        var tribe = new TribeData { Id = 5, Name = "Kings", Description = "", Score = 9, Members = [new(1, "Sara")] };
        // The light type picks out the fields it knows by their ids and has to skip the others,
        // such as Description and Members.
        var light = ThriftCodec.FromBytes<LightTribeRecord>(ThriftCodec.ToBytes(tribe));
        Assert.Equal("LightTribeRecord(Id: 5, Name: Kings, Score: 9)", light.ToString());
    }

    [Fact]
    public void Truncated_data_always_throws_a_TProtocolException()
    {
        var bytes = ThriftCodec.ToBytes(ThriftCodec.FromJson<LoadData>(WireVectorTests.Json(typeof(LoadData))));
        // Tries every proper prefix, from no bytes at all to all but the last one. The full length
        // is excluded because it is valid.
        for (var length = 0; length < bytes.Length; length++)
            Assert.Throws<TProtocolException>(() => ThriftCodec.FromBytes<LoadData>(bytes[..length]));
        Assert.Throws<TProtocolException>(() => ThriftCodec.FromJson<OfferDataList>("no json"));
    }

    [Fact]
    public void Nesting_beyond_the_limit_of_the_protocol_throws()
    {
        var expression = new Expression { Constant = new Constant { IntValue = 1 } };
        // Each pass adds two levels, an Expression and a BinaryExpression, so 40 passes nest more
        // than 80 records.
        for (var depth = 0; depth < 40; depth++)
            expression = new Expression { Expression_ = new BinaryExpression("+", expression, new Expression()) };

        var error = Assert.Throws<TProtocolException>(() => ThriftCodec.ToBytes(expression));
        Assert.Equal((TProtocolException.DEPTH_LIMIT, "Depth limit exceeded"), (error.GetExceptionType(), error.Message));
    }

    [Fact]
    public void Events_are_equal_if_their_type_time_and_number_are_equal()
    {
        var sent = new NetworkEvent("OnCollect", 100, new() { ["id"] = "1" }, 7);
        // Only the parameters differ from the sent event, and they must not affect equality or the
        // hash code.
        var queued = new NetworkEvent("OnCollect", 100, [], 7);
        Assert.Equal(sent, queued);
        Assert.Equal(sent.GetHashCode(), queued.GetHashCode());
        Assert.NotEqual(sent, new NetworkEvent("OnCollect", 100, [], 8));
    }

    /// <summary>
    /// The first two rows have ids, so the text is ignored. In the third, null and "" both count as
    /// no id and the equal content decides; in the fourth, the content differs.
    /// </summary>
    [Theory]
    [InlineData("a", "hello", "a", "changed", true)]
    [InlineData("a", "hello", "b", "hello", false)]
    [InlineData(null, "hello", "", "hello", true)]
    [InlineData(null, "hello", null, "changed", false)]
    public void Chat_messages_are_compared_by_id_or_without_an_id_by_content(string? id, string text, string? otherId,
        string otherText, bool equal)
    {
        var sender = new PlayerRecord(1, "Sara");
        var message = new ChatMessageData(sender, text, 100) { Id = id };
        var other = new ChatMessageData(sender, otherText, 100) { Id = otherId };
        // The hash code must follow the same rule as Equals, switching between id and content in
        // the same cases.
        Assert.Equal((equal, equal), (message.Equals(other), message.GetHashCode() == other.GetHashCode()));
    }

    [Fact]
    public void A_port_line_is_identified_by_its_requirements()
    {
        var line = new PortLineData { Id = 9, Position = 2 };
        Assert.Equal("id:9\nposition:2\n", line.GetIdString());

        // The requirements of all orders form one list, sorted by product and not summed: product
        // 3 is needed twice, as 3->2 and 3->4, ahead of 5->1. Without orders the whole line is
        // absent, as above.
        line.Orders = [new OrderData(0, 0, 0, new() { [5] = 1, [3] = 2 }), new OrderData(1, 0, 0, new() { [3] = 4 })];
        Assert.Equal("id:9\nposition:2\nrequirements:3->2,3->4,5->1\n", line.GetIdString());
    }
}
