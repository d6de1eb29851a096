namespace Pellorin.Players;

/// <summary>Properties of item types that show what an item is used for, such as <c>isFood</c>.</summary>
/// <remarks>
/// The result depends on the range in which the type's number lies. Saved cities contain these numbers, so the ranges must not change. New
/// products take numbers from 734 on.
/// </remarks>
public static class ResourceTypeExtensions
{
    extension(Resource.Type type)
    {
        /// <summary>Whether the item type is a token, which the player wins and can exchange for a building.</summary>
        /// <remarks>The player wins tokens in rankings, for likes or for achievements.</remarks>
        public bool isToken => (int)type >= 2000;

        /// <summary>Whether items of this type take up space in the player's warehouse.</summary>
        public bool isStorageResource => (int)type is >= 402 and <= 409 or >= 601 and <= 730 or >= 734 and < 2000;

        /// <summary>Whether the screen has a counter for this item type, such as gems or money.</summary>
        /// <remarks>Also true for the hours during which caravans bring twice as much.</remarks>
        public bool isGUI => (int)type is >= 201 and <= 215 or 400;

        public bool isReq => (int)type is >= 301 and <= 350;

        /// <summary>Whether the item type is a building material, such as a brick, which the player receives at random.</summary>
        public bool isRandomItem => (int)type is >= 402 and <= 407 or 409;

        /// <summary>Whether the item type is a tool that the workers of a factory use, such as a sickle.</summary>
        public bool isTool => (int)type is >= 501 and <= 506;

        /// <summary>Whether the item type is food, which fields, stables and kitchens produce.</summary>
        public bool isFood => (int)type is >= 601 and <= 613 or >= 731 and <= 733;

        /// <summary>
        /// Whether the item type is a product of the city, such as food or a bred animal, or a token that the player wins.
        /// </summary>
        public bool isProduct => (int)type is >= 601 and < 2000 || type.isToken;
    }
}
