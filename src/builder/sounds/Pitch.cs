/*
 * Turns text into a frequency, trying a plain number first and then a note, counted in semitones
 * from A4 at 440.
 */
using System.Globalization;

namespace Tamsel.Builder;

/// <summary>Reads notes ("C4", "F#5", "Bb3") and plain frequencies ("440").</summary>
internal static class Pitch
{
    internal static float Parse(string text)
    {
        if (float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float frequency))
            return frequency;
        // The index is the semitone above C, with spaces for the black keys: F is 5.
        int place = text.Length >= 2 ? "C D EF G A B".IndexOf(char.ToUpperInvariant(text[0])) : -1;
        bool isNote = place >= 0;
        int at = 1;
        if (isNote && text[at] is '#' or 'b')
            place += text[at++] == '#' ? 1 : -1;
        if (!isNote || !int.TryParse(text.AsSpan(at), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int octave))
            throw new FormatException($"\"{text}\" is no note: write one as C4, F#5 or Bb3, or a frequency as 440");
        // F#5 has place 6: 2^(-0.25 + 1) * 440 is about 740.
        return 440 * MathF.Pow(2, (place - 9) / 12f + octave - 4);
    }
}
