/*
 * Converts the constants of a script from and to Thrift structs, with field ids written out by
 * hand. Reading goes from ReadScript down through bindings, expressions and their operands, and
 * every struct passes through ReadFields, which owns the loop over the fields and the skipping.
 * The Write methods mirror this descent and close their structs with End. Calls must keep Thrift's
 * order of begin, content and end. All asynchronous calls are waited for at once, so the code runs
 * synchronously.
 */
using Pellorin.Scripting.Syntax;
using Thrift.Protocol;
using Thrift.Protocol.Entities;
using Thrift.Protocol.Utilities;

namespace Pellorin.Benchmarks;

/// <summary>
/// Reads and writes the constants of the rules with hand-written code, to compare its speed with that of the generated code.
/// </summary>
static class HandWrittenRules
{
    /// <summary>
    /// Only field 1 is read. Other fields are skipped, and their lists stay empty.
    /// </summary>
    public static Script ReadScript(TProtocol input)
    {
        var script = new Script { Formulas = [], Models = [], Instances = [] };
        ReadFields(input, script, static (input, script, field) =>
        {
            // A wrong type is refused like an unknown id, before anything of the value is
            // consumed, so ReadFields can skip it.
            if (field.ID != 1 || field.Type != TType.List)
                return false;
            var count = input.ReadListBeginAsync().Result.Count;
            // The count comes before the items, so the list gets its full capacity at once and
            // does not grow while it is filled.
            script.Constants = new List<Binding>(count);
            for (var i = 0; i < count; i++)
                script.Constants.Add(ReadBinding(input));
            input.ReadListEndAsync().Wait();
            return true;
        });
        return script;
    }

    /// <summary>
    /// Writes the constants only. Formulas, models and instances go out as empty lists, whatever
    /// the script holds.
    /// </summary>
    public static void Write(TProtocol output, Script script)
    {
        output.WriteStructBeginAsync(new TStruct("Script")).Wait();
        output.WriteFieldBeginAsync(new TField("constants", TType.List, 1)).Wait();
        // The header carries the count, so exactly that many bindings must follow.
        output.WriteListBeginAsync(new TList(TType.Struct, script.Constants.Count)).Wait();
        foreach (var constant in script.Constants)
            Write(output, constant);
        output.WriteListEndAsync().Wait();
        output.WriteFieldEndAsync().Wait();
        // The three remaining lists have ids 2 to 4. Their names are left empty, because
        // ReadFields goes by id and type.
        for (short id = 2; id <= 4; id++)
        {
            output.WriteFieldBeginAsync(new TField("", TType.List, id)).Wait();
            output.WriteListBeginAsync(new TList(TType.Struct, 0)).Wait();
            output.WriteListEndAsync().Wait();
            output.WriteFieldEndAsync().Wait();
        }
        End(output);
    }

    static Binding ReadBinding(TProtocol input)
    {
        var binding = new Binding();
        // The lambda is static and gets the record as an argument, so it captures nothing and
        // needs no new closure per binding.
        ReadFields(input, binding, static (input, binding, field) =>
        {
            switch (field.ID)
            {
                case 17 when field.Type == TType.String: binding.Name = input.ReadStringAsync().Result; return true;
                case 18 when field.Type == TType.Struct: binding.Expression = ReadExpression(input); return true;
                default: return false;
            }
        });
        return binding;
    }

    /// <summary>
    /// Calls itself through ReadBinary for each operand, so the depth of the calls follows the
    /// depth of the formula.
    /// </summary>
    static Expression ReadExpression(TProtocol input)
    {
        var expression = new Expression();
        ReadFields(input, expression, static (input, expression, field) =>
        {
            // The two cases do not exclude each other: if both fields arrive, both properties are
            // set.
            switch (field.ID)
            {
                case 35 when field.Type == TType.Struct: expression.Expression_ = ReadBinary(input); return true;
                case 36 when field.Type == TType.Struct: expression.Constant = ReadConstant(input); return true;
                default: return false;
            }
        });
        return expression;
    }

    static BinaryExpression ReadBinary(TProtocol input)
    {
        var binary = new BinaryExpression();
        ReadFields(input, binary, static (input, binary, field) =>
        {
            switch (field.ID)
            {
                case 37 when field.Type == TType.String: binary.Op = input.ReadStringAsync().Result; return true;
                // An operand is a whole expression again, either a constant or another operation.
                case 38 when field.Type == TType.Struct: binary.Left = ReadExpression(input); return true;
                case 39 when field.Type == TType.Struct: binary.Right = ReadExpression(input); return true;
                default: return false;
            }
        });
        return binary;
    }

    /// <summary>
    /// Fields that do not arrive keep the value of a new Constant.
    /// </summary>
    static Constant ReadConstant(TProtocol input)
    {
        var constant = new Constant();
        ReadFields(input, constant, static (input, constant, field) =>
        {
            switch (field.ID)
            {
                case 40 when field.Type == TType.String: constant.Identifier = input.ReadStringAsync().Result; return true;
                case 41 when field.Type == TType.I32: constant.IntValue = input.ReadI32Async().Result; return true;
                default: return false;
            }
        });
        return constant;
    }

    /// <summary>
    /// The callback must either consume the whole value and return true, or consume nothing and
    /// return false. Anything else leaves the input in the middle of a value, and the next field
    /// header would be read from the wrong place.
    /// </summary>
    static void ReadFields<T>(TProtocol input, T record, Func<TProtocol, T, TField, bool> read)
    {
        // Counts each nested struct, so that input nested too deeply ends in a protocol exception
        // and not in a stack overflow.
        input.IncrementRecursionDepth();
        _ = input.ReadStructBeginAsync().Result;
        while (true)
        {
            var field = input.ReadFieldBeginAsync().Result;
            // The stop marker has no value and no field end, so the loop is left before both.
            if (field.Type == TType.Stop)
                break;
            // Skipping needs only the wire type, which lets fields with unknown ids pass without
            // harm.
            if (!read(input, record, field))
                TProtocolUtil.SkipAsync(input, field.Type, default).Wait();
            input.ReadFieldEndAsync().Wait();
        }
        input.ReadStructEndAsync().Wait();
        input.DecrementRecursionDepth();
    }

    static void Write(TProtocol output, Binding binding)
    {
        output.WriteStructBeginAsync(new TStruct("Binding")).Wait();
        WriteString(output, "name", 17, binding.Name);
        output.WriteFieldBeginAsync(new TField("expression", TType.Struct, 18)).Wait();
        // The expression must not be null, because it is dereferenced without a check.
        Write(output, binding.Expression!);
        output.WriteFieldEndAsync().Wait();
        End(output);
    }

    /// <summary>
    /// For "a + 2" this writes field 35 with the operator "+", then the left expression, whose
    /// constant has the identifier "a", then the right one, whose constant has the number 2.
    /// </summary>
    static void Write(TProtocol output, Expression expression)
    {
        // One level per nested expression. The matching decrement is at the end of the method.
        output.IncrementRecursionDepth();
        output.WriteStructBeginAsync(new TStruct("Expression")).Wait();
        if (expression.Expression_ is { } binary)
        {
            output.WriteFieldBeginAsync(new TField("expression", TType.Struct, 35)).Wait();
            output.WriteStructBeginAsync(new TStruct("BinaryExpression")).Wait();
            WriteString(output, "op", 37, binary.Op);
            output.WriteFieldBeginAsync(new TField("left", TType.Struct, 38)).Wait();
            Write(output, binary.Left);
            output.WriteFieldEndAsync().Wait();
            output.WriteFieldBeginAsync(new TField("right", TType.Struct, 39)).Wait();
            Write(output, binary.Right);
            output.WriteFieldEndAsync().Wait();
            End(output);
            output.WriteFieldEndAsync().Wait();
        }
        // Not an "else": an expression with both parts writes both, and one with neither becomes
        // an empty struct.
        if (expression.Constant is { } constant)
        {
            output.WriteFieldBeginAsync(new TField("constant", TType.Struct, 36)).Wait();
            output.WriteStructBeginAsync(new TStruct("Constant")).Wait();
            if (constant.Identifier != null)
                WriteString(output, "identifier", 40, constant.Identifier);
            // The flag decides and not the value, so a 0 that was set is still written.
            if (constant.IsSet.intValue)
            {
                output.WriteFieldBeginAsync(new TField("intValue", TType.I32, 41)).Wait();
                output.WriteI32Async(constant.IntValue).Wait();
                output.WriteFieldEndAsync().Wait();
            }
            End(output);
            output.WriteFieldEndAsync().Wait();
        }
        End(output);
        output.DecrementRecursionDepth();
    }

    /// <summary>
    /// Writes a complete field, so callers must not begin or end it themselves.
    /// </summary>
    static void WriteString(TProtocol output, string name, short id, string value)
    {
        output.WriteFieldBeginAsync(new TField(name, TType.String, id)).Wait();
        output.WriteStringAsync(value).Wait();
        output.WriteFieldEndAsync().Wait();
    }

    /// <summary>
    /// The stop marker must come before the end of the struct, because it is what ends the loop in
    /// ReadFields.
    /// </summary>
    static void End(TProtocol output)
    {
        output.WriteFieldStopAsync().Wait();
        output.WriteStructEndAsync().Wait();
    }
}
