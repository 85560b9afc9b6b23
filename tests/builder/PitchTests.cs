/*
 * Checks that Pitch.Parse turns a note name or a plain number into a frequency, and throws
 * FormatException for text that is neither.
 */
namespace Tamsel.Builder.Tests;

public class PitchTests
{
    /// <summary>
    /// Cb4 lies just below C4 (246.94 against 261.63): the octave belongs to the letter, so the
    /// flat must not move it up an octave.
    /// </summary>
    [Theory]
    [InlineData("A4", 440)]
    [InlineData("C4", 261.63f)]
    [InlineData("Bb3", 233.08f)]
    [InlineData("Cb4", 246.94f)]
    [InlineData("432.5", 432.5f)]
    public void A_note_has_its_frequency(string text, float frequency) => Assert.Equal(frequency, Pitch.Parse(text), 0.01f);

    [Theory]
    [InlineData("H4")]
    [InlineData("C")]
    [InlineData("Cx")]
    [InlineData("")]
    public void Anything_else_is_refused(string text) => Assert.Throws<FormatException>(() => Pitch.Parse(text));
}
