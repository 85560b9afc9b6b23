/*
 * Renders half-second loops from XML recipes and judges the samples themselves, for a smooth seam
 * and for noises that differ.
 */
using System.Xml.Linq;

namespace Tamsel.Builder.Tests;

public class SoundTests
{
    [Fact]
    public void A_loop_in_a_room_goes_on_at_its_beginning_without_a_tick()
    {
        var loop = SoundRecipe.Render(XElement.Parse(
            """<Sound name="hum" length="0.5" loop="true" room="1"><Tone pitch="200" sustain="1" /></Sound>"""));
        // The modulo pairs the last sample with the first, so the last step is the seam where the
        // loop starts again.
        int[] steps = [.. loop.Samples.Select((sample, i) => Math.Abs(sample - loop.Samples[(i + 1) % loop.Samples.Length]))];
        // The seam may jump no further than neighbouring samples do elsewhere in the loop.
        Assert.InRange(steps[^1], 0, steps[..^1].Max());
    }

    [Fact]
    public void Loops_that_begin_together_have_noises_of_their_own()
    {
        // The two recipes differ in nothing but the name, so the name must influence the noise.
        var loops = new[] { "waves", "wind" }.Select(static name =>
            SoundRecipe.Render(XElement.Parse($"""<Sound name="{name}" length="0.5" loop="true"><Noise /></Sound>""")).Samples);
        Assert.Distinct(loops.Select(static samples => string.Join(' ', samples)));
    }
}
