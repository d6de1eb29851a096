namespace Pellorin.Players;

/// <summary>Determines what an item type is used for, from the range in which its number lies.</summary>
/// <remarks>Saved cities contain these numbers, so the ranges must not change. New products take numbers from 734 on.</remarks>
public static class ResourceTypeExtensions
{
    extension(Resource.Type type)
    {
        /// <summary>
        /// Whether the item type is a token, which the player wins in rankings, for likes or for achievements. Each token pays for a
        /// building.
        /// </summary>
        public bool isToken => (int)type >= 2000;

        /// <summary>Whether items of this type take up space in the player's warehouse.</summary>
        public bool isStorageResource => (int)type is >= 402 and <= 409 or >= 601 and <= 730 or >= 734 and < 2000;

        /// <summary>Whether a counter on the screen shows this item type, such as gems, money or the hours of a caravan boost.</summary>
        public bool isGUI => (int)type is >= 201 and <= 215 or 400;

        public bool isReq => (int)type is >= 301 and <= 350;

        /// <summary>Whether the item type is a building material. The player receives building materials at random.</summary>
        public bool isRandomItem => (int)type is >= 402 and <= 407 or 409;

        /// <summary>Whether the item type is the tool of a factory, such as a sickle.</summary>
        public bool isTool => (int)type is >= 501 and <= 506;

        /// <summary>Whether the item type is food, which fields, stables and kitchens produce.</summary>
        public bool isFood => (int)type is >= 601 and <= 613 or >= 731 and <= 733;

        /// <summary>Whether the item type is a product of the city, from food to bred animals, or a token that the player wins.</summary>
        public bool isProduct => (int)type is >= 601 and < 2000 || type.isToken;
    }
}
