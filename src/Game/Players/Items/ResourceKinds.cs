namespace Pellorin.Players;

/// <summary>What a kind of item is good for. A table of ranges, which stored cities know. A new product takes a number from 734 on.</summary>
public static class ResourceKinds
{
    extension(Resource.Type type)
    {
        /// <summary>Won with ranks and likes; stands for a building.</summary>
        public bool isToken => (int)type >= 2000;

        /// <summary>Takes room in the warehouse.</summary>
        public bool isStorageResource => (int)type is >= 402 and <= 409 or >= 601 and <= 730 or >= 734 and < 2000;

        /// <summary>A counter of the player, such as gems, money or the hours of a boost.</summary>
        public bool isGUI => (int)type is >= 201 and <= 215 or 400;

        public bool isReq => (int)type is >= 301 and <= 350;

        /// <summary>A construction material: what buildings are made of comes by chance.</summary>
        public bool isRandomItem => (int)type is >= 402 and <= 407 or 409;

        /// <summary>The tool of a factory.</summary>
        public bool isTool => (int)type is >= 501 and <= 506;

        /// <summary>What fields, stables and kitchens bring.</summary>
        public bool isFood => (int)type is >= 601 and <= 613 or >= 731 and <= 733;

        /// <summary>What is made or won.</summary>
        public bool isProduct => (int)type is >= 601 and < 2000 || type.isToken;
    }
}
