namespace Pellorin.Ui;

/// <summary>Contains the character codes for the joined forms of Persian and Arabic letters.</summary>
/// <remarks>
/// The table maps each letter to the code of its isolated form. The next three codes are the forms at the end, at the start and in the
/// middle of a word.
/// </remarks>
public static class PersianTable
{
    static readonly Dictionary<int, int> mapList = new()
    {
        ['\u0621'] = '\ufe80', ['\u0627'] = '\ufe8d', ['\u0623'] = '\ufe83', ['\u0624'] = '\ufe85',
        ['\u0625'] = '\ufe87', ['\u0649'] = '\ufbfc', ['\u0626'] = '\ufe89', ['\u0628'] = '\ufe8f',
        ['\u062a'] = '\ufe95', ['\u062b'] = '\ufe99', ['\u062c'] = '\ufe9d', ['\u062d'] = '\ufea1',
        ['\u062e'] = '\ufea5', ['\u062f'] = '\ufea9', ['\u0630'] = '\ufeab', ['\u0631'] = '\ufead',
        ['\u0632'] = '\ufeaf', ['\u0633'] = '\ufeb1', ['\u0634'] = '\ufeb5', ['\u0635'] = '\ufeb9',
        ['\u0636'] = '\ufebd', ['\u0637'] = '\ufec1', ['\u0638'] = '\ufec5', ['\u0639'] = '\ufec9',
        ['\u063a'] = '\ufecd', ['\u0641'] = '\ufed1', ['\u0642'] = '\ufed5', ['\u0643'] = '\ufed9',
        ['\u0644'] = '\ufedd', ['\u0645'] = '\ufee1', ['\u0646'] = '\ufee5', ['\u0647'] = '\ufee9',
        ['\u0648'] = '\ufeed', ['\u064a'] = '\ufef1', ['\u0622'] = '\ufe81', ['\u0629'] = '\ufe93',
        ['\u067e'] = '\ufb56', ['\u0686'] = '\ufb7a', ['\u0698'] = '\ufb8a', ['\u06af'] = '\ufb92',
        ['\u06a9'] = '\ufb8e', ['\u06cc'] = '\ufbfc', ['\u06be'] = '\ufee9', ['\u06c0'] = '\ufba4',
    };

    /// <summary>
    /// Returns the character code for the isolated form of a Persian or Arabic letter, or the same code for other characters.
    /// </summary>
    public static int Convert(int code) => mapList.GetValueOrDefault(code, code);
}
