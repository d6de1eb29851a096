using Thrift.Protocol;

namespace Pellorin.Store;

/// <summary>Packs in their order, and when their sale or offer begins and ends: seconds of the server's clock.</summary>
public sealed class StorePacks : List<StorePack>
{
    public StorePacks()
    {
    }

    /// <param name="map">Of the rules; its keys say nothing.</param>
    public StorePacks(OrderedDictionary<string, Variant> map) : base(map.Values.Select(value => new StorePack(value.AsMap!)))
    {
    }

    /// <param name="array">Of the script program.</param>
    public StorePacks(JsScriptValue array) : base(array.Items.Select(value => new StorePack(value)))
    {
    }

    public int arrivalTime { get; set; }
    public int deadline { get; set; }

    /// <summary>No buyer is left. What may end an offer set, a pack for real money, does not count.</summary>
    public bool allSold => TrueForAll(pack => pack.key == StorePack.Collected || pack.type == StorePack.Type.purchase);

    /// <summary>The trade center's offers, as they were last saved.</summary>
    public static StorePacks RestoreOfferData()
    {
        var packs = new StorePacks();
        if (!UserPrefs.HasKey(UserPrefs.prefKey.system_offers))
            return packs;
        try
        {
            var saved = ThriftCodec.FromJson<OfferDataList>(UserPrefs.GetString(UserPrefs.prefKey.system_offers));
            packs.AddRange(saved.Offers.Select(offer => new StorePack(offer)));
            (packs.arrivalTime, packs.deadline) = (saved.ArrivalTime, saved.Deadline);
        }
        catch (Exception error) when (error is TProtocolException or FormatException or ArgumentException)
        {
            Qeltlogger.LogWarning(error.Message);
        }
        return packs;
    }

    /// <summary>Saves the trade center's offers on this device, in place of the last ones.</summary>
    public void BackupOfferData() => UserPrefs.SetString(UserPrefs.prefKey.system_offers, ThriftCodec.ToJson(
        new OfferDataList
        {
            ArrivalTime = arrivalTime,
            Deadline = deadline,
            Offers = ConvertAll(pack => new OfferData
            {
                OwnerId = (long)pack.type,
                Acceptor = pack.key,
                Collected = pack.key == StorePack.Collected,
                Cost = new() { Key = pack.cost.name, Value = pack.cost.count },
                Products = pack.outcomes.ToDictionary(outcome => (int)outcome.product.type, outcome => outcome.count),
            }),
        }));
}
