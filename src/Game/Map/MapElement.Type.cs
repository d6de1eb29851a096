namespace Pellorin.Map;

public partial class MapElement
{
    /// <summary>The type of an element on the city's map, such as a building, a ship or a creature.</summary>
    /// <remarks>
    /// The server uses the same numbers; the game rules and templates use the same names. The range of a number determines the family of a
    /// building.
    /// </remarks>
    public enum Type
    {
        none = -1,

        // Service buildings, of which a city has only one each. The code calls them supports.
        club = 1, storage = 2, tradeCenter = 3, shop = 4, order = 6, unknownBuilding = 9, townHall = 15, tribeBuilding = 20,
        achievementBuilding = 21, spaceship = 22,

        // Factories, which make products: fields, animal homes and laboratories.
        mill = 102, garden = 104, cow = 106, goat = 107, hen = 108, mine = 113, plantProducer = 131, fruitProducer = 132,
        meatProducer = 133, rabbit = 141, zebra = 142, camel = 143, iguana = 144, fox = 145, lion = 146, snake = 147, deer = 148,
        toucan = 149, penguin = 150, eagle = 151, gorilla = 152, walrus = 153, dolphin = 154, panda = 155, eel = 156,
        polarBear = 157, turtle = 158, ecosystem = 159, sense = 160, look = 161, body = 162, resistance = 163, survive = 164,
        move = 165, mental = 166, rogue = 167, sponge = 168, acidic = 169, twin = 170, crystal = 171, pink = 172, lava = 173,
        maze = 174, blackAndWhite = 175, green = 176, smashed = 177, ocean = 178, thunder = 179, mini = 180, frozen = 181,

        // Ports, where caravans and ships arrive.
        caravansary = 201, harbor = 203,

        // Land: platforms belong to the player, and the player can buy extensions.
        platform = 303, extension = 304, basicExtension = 305, mediumExtension = 306, advancedExtension = 307,
        impossibleExtension = 308,

        bridge = 401,

        // Floor blocks.
        fixedBlock = 501, dirtBlock = 503, calcareousBlock = 504, brickyBlock = 505, marbleBlock = 506, gravelBlock = 507,
        brickyBlock2 = 508, kashiBlock = 509,

        // Homes, which the code calls residencies, and generators.
        house = 602, palace = 603, smallHut = 604, smallHouse = 605, smallPalace = 606, smallGenerator = 610,
        mediumGenerator = 611, bigGenerator = 612,

        // Ships and the lighthouse.
        harborShip = 701, coopShip = 702, lighthouse = 710,

        // Creatures that walk through the city.
        emobot = 1001, crystallin = 1002, merman = 1003, nabat = 1004, builder = 1005,

        // Meteors.
        crystalMeteor = 1100, meteoriteMeteor = 1101,

        // Decorations.
        legoRed0 = 2001, legoRed1 = 2002, legoRed2 = 2003, legoOrange0 = 2004, legoOrange1 = 2005, legoOrange2 = 2006,
        legoYellow0 = 2007, legoYellow1 = 2008, legoYellow2 = 2009, legoGreen0 = 2010, legoGreen1 = 2011, legoGreen2 = 2012,
        legoBlue0 = 2013, legoBlue1 = 2014, legoBlue2 = 2015, legoPurple0 = 2016, legoPurple1 = 2017, legoPurple2 = 2018,
        quadLightOutCyan = 2019, quadLightOutGreen = 2020, quadLightInCyan = 2021, quadLightInGreen = 2022, singleBlock = 2023,
        grassFloor = 2031, grasslandFloor = 2032, grasslandFlowerFloor = 2033, desertFloor = 2034, lightGrayTile = 2035,
        darkGrayTile = 2036, neonLight1 = 2037, neonLight1End = 2038, neonLight2Down = 2039, neonLight2Middle = 2040,
        neonLight2Up = 2041, neonLight3Down = 2042, neonLight3Up = 2043, neonLight4 = 2044, neonLight1EndUp = 2045,
        pyramidMetal = 2050, pyramidGlass = 2051, cubeMetal = 2052, cubeGlass = 2053, sphereMetal = 2054, sphereGlass = 2055,
        sadrStandFront = 2056, sadrStandBack = 2057, hill3X3 = 2121, hill3X3Mountain = 2122, hill3X3Rainforest = 2123,
        hill4X4Ocean = 2124, hole2X2Mountain = 2125, hole3X3Mountain = 2126, hole4X4Desert = 2127, hole4X4Ocean = 2128,
        hole4x4Rainforest = 2129, hole2x2 = 2130, hole3x3 = 2131, hole4x4 = 2132, aquariumGrasslandFlower = 2140,
        aquariumGrasslandLeef = 2141, aquariumMountainBranch = 2142, aquariumMountainRock = 2143,
        flowerPotOctagonalDesertFirst = 2144, flowerPotOctagonalDesertSecond = 2145, flowerPotOctagonalRainforestFlower = 2146,
        duplexDesert = 2149, duplexGrassland = 2150, duplexRainforest = 2151, bigTree = 2152, grasslandLeaves = 2153,
        tallStone = 2154, shortStone = 2155, grassWhiteFlowerBlock = 2156, road0 = 2200, road1Down = 2201, road1Up = 2202,
        road2Down = 2203, road2Middle = 2204, road2Sides = 2205, road2SidesSuper = 2206, road2Up = 2207, road3Down = 2208,
        road3Up = 2209, road4 = 2210, lineLightSingle = 2211, lineLightDouble = 2212, lineLightMiddle = 2213,

        // Decorations that the player wins as rewards.
        rank1Reward = 3001, rank2Reward = 3002, rank3Reward = 3003, rank10Reward = 3004, rank50Reward = 3005,
        rank100Reward = 3006, rank500Reward = 3007, likeReward = 3008, allAchievementsReward = 3009,
    }
}
