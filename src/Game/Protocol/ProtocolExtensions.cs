/*
 * Turns Thrift's asynchronous calls into plain ones by passing each task to Now, which returns the
 * result or throws the task's exception. The methods keep no state of their own: the position in
 * the data belongs to the TProtocol, so values must be read in the order in which they were
 * written. Lists and maps take delegates for their items, which lets them contain records or
 * further lists.
 */
using Thrift.Protocol;
using Thrift.Protocol.Entities;
using Thrift.Protocol.Utilities;

namespace Pellorin.Protocol;

/// <summary>
/// Extension methods that read and write the fields of messages synchronously, because the Thrift library has only asynchronous methods.
/// </summary>
/// <remarks>The library's tasks complete immediately, because they read and write memory.</remarks>
static class ProtocolExtensions
{
    /// <summary>
    /// Takes the result directly if it is there. Otherwise it blocks, and GetResult throws the
    /// original exception instead of an AggregateException. A ValueTask must be consumed only once,
    /// so don't use the task again afterwards.
    /// </summary>
    public static T Now<T>(this ValueTask<T> task) =>
        task.IsCompletedSuccessfully ? task.Result : task.AsTask().GetAwaiter().GetResult();

    public static void Now(this Task task)
    {
        if (!task.IsCompletedSuccessfully)
            task.GetAwaiter().GetResult();
    }

    extension(TProtocol input)
    {
        public bool ReadBool() => input.ReadBoolAsync().Now();
        public short ReadI16() => input.ReadI16Async().Now();
        public int ReadI32() => input.ReadI32Async().Now();
        public long ReadI64() => input.ReadI64Async().Now();
        public double ReadDouble() => input.ReadDoubleAsync().Now();
        public string ReadString() => input.ReadStringAsync().Now();
        public byte[] ReadBinary() => input.ReadBinaryAsync().Now();

        // Fills the given instance and returns the same one, so that the call can serve as an
        // expression, for example in a readItem delegate.
        public T ReadRecord<T>(T record) where T : Record
        {
            record.Read(input);
            return record;
        }

        public List<T> ReadList<T>(Func<TProtocol, T> readItem)
        {
            var count = input.ReadListBeginAsync().Now().Count;
            // The capacity is only a starting size. The loop relies on count, and the list grows
            // if it needs to.
            var list = new List<T>(TProtocolUtil.PreallocSize(count));
            for (var i = 0; i < count; i++)
                list.Add(readItem(input));
            input.ReadListEndAsync().Now();
            return list;
        }

        public Dictionary<TKey, T> ReadMap<TKey, T>(Func<TProtocol, TKey> readKey, Func<TProtocol, T> readItem)
            where TKey : notnull
        {
            var count = input.ReadMapBeginAsync().Now().Count;
            var map = new Dictionary<TKey, T>(TProtocolUtil.PreallocSize(count));
            // C# evaluates the key in the indexer before the right-hand side, which matches the
            // order in the data. A repeated key keeps its last value: the pairs 5:1 and 5:2 give
            // one entry, 5:2.
            for (var i = 0; i < count; i++)
                map[readKey(input)] = readItem(input);
            input.ReadMapEndAsync().Now();
            return map;
        }
    }

    extension(TProtocol output)
    {
        public void WriteBool(bool value) => output.WriteBoolAsync(value).Now();
        public void WriteI16(short value) => output.WriteI16Async(value).Now();
        public void WriteI32(int value) => output.WriteI32Async(value).Now();
        public void WriteI64(long value) => output.WriteI64Async(value).Now();
        public void WriteDouble(double value) => output.WriteDoubleAsync(value).Now();
        public void WriteString(string value) => output.WriteStringAsync(value).Now();
        public void WriteBinary(byte[] value) => output.WriteBinaryAsync(value).Now();

        // The item type goes into the header, so it must match what writeItem writes.
        public void WriteList<T>(TType itemType, List<T> list, Action<TProtocol, T> writeItem)
        {
            output.WriteListBeginAsync(new TList(itemType, list.Count)).Now();
            foreach (var item in list)
                writeItem(output, item);
            output.WriteListEndAsync().Now();
        }

        public void WriteMap<TKey, T>(
            TType keyType, TType itemType, Dictionary<TKey, T> map,
            Action<TProtocol, TKey> writeKey, Action<TProtocol, T> writeItem)
            where TKey : notnull
        {
            output.WriteMapBeginAsync(new TMap(keyType, itemType, map.Count)).Now();
            foreach (var (key, item) in map)
            {
                writeKey(output, key);
                writeItem(output, item);
            }
            output.WriteMapEndAsync().Now();
        }

        public void BeginField(string name, TType type, short id) =>
            output.WriteFieldBeginAsync(new TField(name, type, id)).Now();

        public void EndField() => output.WriteFieldEndAsync().Now();

        public void BeginRecord(string name) => output.WriteStructBeginAsync(new TStruct(name)).Now();

        public void EndRecord()
        {
            // The stop marker ends the loop in Record.ReadFields. Without it, the reader would
            // take whatever follows for another field.
            output.WriteFieldStopAsync().Now();
            output.WriteStructEndAsync().Now();
        }
    }
}
