/*
 * Times Thrift serialization of a large generated script, alone and inside LoadData, against
 * hand-written methods. Run builds the rules, serializes them once to get the input for the
 * readers, and checks that both ways agree before it times anything. Reading and writing are
 * compared separately, each with the hand-written method as the base of the ratios.
 */
using Pellorin.Scripting.Syntax;
using Thrift;
using Thrift.Protocol;
using Thrift.Transport.Client;

namespace Pellorin.Benchmarks;

/// <summary>
/// Measures reading and writing the data of a login, whose 5 MB are mostly rules. Also compares the rules alone with hand-written methods.
/// </summary>
class RecordBenchmark : IBenchmark
{
    public void Run()
    {
        // A tree of depth 4 has 16 leaves and 15 additions, so 11,000 constants have 176,000
        // leaves.
        var rules = Rules(constants: 11_000, depth: 4);
        var data = new LoadData(1, "", "", 0, 0, 0, 0, 1, "", 0, true, "", "", 0, 0, [], [], [], [], [], [], [], [], 0,
            new([], true, 0), false);
        data.ScriptAST = rules;
        var dataBytes = ThriftCodec.ToBytes(data);
        var rulesBytes = ThriftCodec.ToBytes(rules);
        // Checks both directions: the bytes written by hand must equal those of ThriftCodec, and
        // rules read by hand must give the same bytes when ThriftCodec writes them again.
        if (!rulesBytes.SequenceEqual(WriteByHand(rules))
            || !rulesBytes.SequenceEqual(ThriftCodec.ToBytes(ReadByHand(rulesBytes))))
            throw new InvalidOperationException("The hand-written methods read or write different data.");

        Console.WriteLine($"  LoadData of {dataBytes.Length / 1e6:0.0} MB");
        IBenchmark.Compare(
            ("read the rules by hand", () => ReadByHand(rulesBytes)),
            ("read the rules", () => ThriftCodec.FromBytes<Script>(rulesBytes)),
            ("read LoadData", () => ThriftCodec.FromBytes<LoadData>(dataBytes)));
        IBenchmark.Compare(
            ("write the rules by hand", () => WriteByHand(rules)),
            ("write the rules", () => ThriftCodec.ToBytes(rules)),
            ("write LoadData", () => ThriftCodec.ToBytes(data)));
    }

    static Script Rules(int constants, int depth)
    {
        // Counts on across the trees, so no two leaves get the same number. The bindings are built
        // lazily, when the Script below enumerates them once.
        var number = 0;
        var bindings = Enumerable.Range(0, constants).Select(i => new Binding($"constant_{i}") { Expression = Tree(depth) });
        return new Script([.. bindings], [], [], []);

        Expression Tree(int levels) => levels == 0
            ? new Expression { Constant = Leaf(++number) }
            : new Expression { Expression_ = new BinaryExpression("+", Tree(levels - 1), Tree(levels - 1)) };

        static Constant Leaf(int number) =>
            number % 3 == 0 ? new Constant { IntValue = number } : new Constant { Identifier = $"@variable_{number}" };
    }

    static Script ReadByHand(byte[] bytes)
    {
        using var transport = new TMemoryBufferTransport(bytes, new TConfiguration());
        return HandWrittenRules.ReadScript(new TCompactProtocol(transport));
    }

    static byte[] WriteByHand(Script script)
    {
        using var transport = new TMemoryBufferTransport(new TConfiguration());
        HandWrittenRules.Write(new TCompactProtocol(transport), script);
        return transport.GetBuffer();
    }
}
