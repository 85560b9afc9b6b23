using System.Buffers;

namespace Tamsel.Engine;

/// <summary>Decides which characters are shown as coloured pictures.</summary>
internal static class Emoji
{
    /// <summary>Placed after a character, these request its picture or its plain form.</summary>
    internal const int PictureSelector = 0xFE0F, TextSelector = 0xFE0E;

    // Characters below U+10000 that are pictures by default.
    private static readonly SearchValues<char> _pictures = SearchValues.Create(
        "\u231A\u231B\u23E9\u23EA\u23EB\u23EC\u23F0\u23F3\u25FD\u25FE\u2614\u2615\u2648\u2649\u264A\u264B\u264C\u264D\u264E\u264F" +
        "\u2650\u2651\u2652\u2653\u267F\u2693\u26A1\u26AA\u26AB\u26BD\u26BE\u26C4\u26C5\u26CE\u26D4\u26EA\u26F2\u26F3\u26F5\u26FA" +
        "\u26FD\u2705\u270A\u270B\u2728\u274C\u274E\u2753\u2754\u2755\u2757\u2795\u2796\u2797\u27B0\u27BF\u2B1B\u2B1C\u2B50\u2B55");

    /// <summary>True for characters that are pictures unless their plain form is requested.</summary>
    internal static bool IsPicture(int code) => code switch
    {
        < 0x2300 => false,
        < 0x10000 => _pictures.Contains((char)code),
        0x1F004 or 0x1F0CF or 0x1F18E or (>= 0x1F191 and <= 0x1F19A) => true,
        _ => code is (>= 0x1F1E6 and <= 0x1F265) or (>= 0x1F300 and <= 0x1FAFF),
    };

    /// <summary>True for characters that have a picture, but are shown in plain form if the text's font has them.</summary>
    internal static bool IsSign(int code) => code is 0xA9 or 0xAE or 0x203C or 0x2049 or 0x2122 or 0x2139
        or (>= 0x2194 and <= 0x2BFF) or 0x3030 or 0x303D or 0x3297 or 0x3299;
}
