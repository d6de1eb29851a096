namespace Pellorin.Players;

public partial class Resource
{
    /// <summary>The item types, from gems and money to products and animals.</summary>
    /// <remarks>
    /// The server uses their numbers; the rules and the image files use their names. The range in which a number lies decides what the item
    /// is used for.
    /// </remarks>
    public enum Type
    {
        none = 0,

        // Values that the screen shows in counters, such as gems and money.
        gem = 201, money = 202, xp = 203, leaguePoint = 204, population = 211, storage = 212, waiting = 213, currency = 214,
        achievement = 215,

        // Requirement tokens, which the player never receives. Their names, such as wheatReq, are also the names of alternative images of
        // products.
        wheatReq = 301, soyReq = 304, milkReq = 305, sesameReq = 306, grapesReq = 307, eggReq = 308, plumReq = 311,
        potatoReq = 313, woolReq = 315, elmReq = 318, appleReq = 321, sugarBeetReq = 322, clayReq = 336, saffronReq = 344,
        copperReq = 340, pistachiosReq = 345, ironReq = 350,

        // Hours during which caravans bring twice as much.
        caravansaryBoostHours = 400,

        // Building materials.
        axe = 402, box = 403, brick = 404, pin = 405, rope = 406, trowel = 407, hammer = 409,

        // Tools of the factories.
        basketry = 501, milkJug = 502, sack = 503, scissor = 504, sickle = 505, wagon = 506,

        // Food, from fields and farms.
        carrot = 601, leaves = 602, turnip = 603, dragon = 604, berry = 605, chicken = 606, beef = 607, grape = 608,
        sardine = 609, banana = 610, salmon = 611, bamboo = 612, algae = 613,

        // DNA, which the player's animals give.
        rabbitDNA = 614, zebraDNA = 615, camelDNA = 616, iguanaDNA = 617, foxDNA = 618, lionDNA = 619, snakeDNA = 620,
        deerDNA = 621, toucanDNA = 622, penguinDNA = 623, eagleDNA = 624, gorillaDNA = 625, walrusDNA = 626, dolphinDNA = 627,
        pandaDNA = 628, eelDNA = 629, polarBearDNA = 630, turtleDNA = 631,

        // Habitats of bred animals.
        grassland = 632, desert = 633, mountain = 634, rainforest = 635, polar = 636, oceanic = 637,

        // Traits of bred animals.
        strongEars = 638, running = 639, jumping = 640, size = 641, havingLines = 642, stamina = 643, bAndW = 644,
        heatRes = 645, herbivorous = 646, savingEnergy = 647, acidRes = 648, climbing = 649, thickSkin = 650,
        strongNose = 651, communication = 652, iq = 653, strongVoice = 654, carnivorous = 655, charisma = 656,
        camouflage = 657, dottedBody = 658, poisonRes = 659, flying = 660, herd = 661, frostRes = 662, strongEyes = 663,
        power = 664, pressureRes = 665, fluffyBody = 666, swimming = 667, gill = 668, lightningRes = 669, shelled = 670,

        // Bred animals.
        bigEaredZebra = 671, bigEaredSnake = 672, bigEaredDeer = 673, bigEaredEagle = 674, bigEaredWalrus = 675,
        tirelessIguana = 676, tirelessFox = 677, tirelessPenguin = 678, tirelessDolphin = 679, tirelessPolarBear = 680,
        acidRabbit = 681, acidFox = 682, acidPenguin = 683, mountSnake = 684, mountWalrus = 685, mountTurtle = 686,
        toughRabbit = 687, toughCamel = 688, toughDeer = 689, toughEel = 690, fabCamel = 691, fabLion = 692, fabGorilla = 693,
        redDolphin = 694, redPanda = 695, redTurtle = 696, cleverZebra = 697, cleverPenguin = 698, cleverEagle = 699,
        cleverPanda = 700, cleverPolarBear = 701, bAndWRabbit = 702, bAndWIguana = 703, bAndWLion = 704, bAndWToucan = 705,
        bAndWTurtle = 706, greenPenguin = 707, greenWalrus = 708, greenDolphin = 709, greenEel = 710, greenPolarBear = 711,
        hopperIguana = 712, hopperLion = 713, hopperToucan = 714, hopperWalrus = 715, blueCamel = 716, blueDeer = 717,
        blueEagle = 718, bluePanda = 719, electroFox = 720, electroLion = 721, electroToucan = 722, electroPanda = 723,
        miniZebra = 724, miniGorilla = 725, miniDolphin = 726, iceSnake = 727, iceToucan = 728, iceGorilla = 729,
        iceEel = 730,

        // Dishes, which the player cannot get yet.
        carrotJuice = 731, carrotSoup = 732, fishSoup = 733,

        // Tokens that the player wins.
        rank1RewardToken = 2001, rank2RewardToken = 2002, rank3RewardToken = 2003, rank10RewardToken = 2004,
        rank50RewardToken = 2005, rank100RewardToken = 2006, rank500RewardToken = 2007, likeRewardToken = 2008,
        allAchievementsRewardToken = 2009,
    }
}
