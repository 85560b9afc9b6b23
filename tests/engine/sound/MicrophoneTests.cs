/*
 * Records from SDL's dummy audio driver, so that the test needs no real microphone, and puts the
 * shared settings back afterwards.
 */
using SDL;

namespace Tamsel.Engine.Tests;

public class MicrophoneTests
{
    /// <summary>This device exists on every machine. It records silence at the right pace.</summary>
    [Fact]
    public void A_sound_device_is_recorded()
    {
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "dummy");
        Assert.True(SDL3.SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO));
        Microphone.IsAllowed = true;
        try
        {
            using var microphone = Microphone.TryOpen();
            Assert.NotNull(microphone);
            float[] sound = new float[VoiceFormat.SamplesPerPacket];
            int recorded = 0;
            // Sound arrives in real time, so the condition keeps reading and adds up the samples
            // until there is a fifth of a second. The 30 seconds are only a limit for slow
            // machines.
            Assert.True(SpinWait.SpinUntil(() => (recorded += microphone.Read(sound, 0)) >= VoiceFormat.SampleRate / 5, TimeSpan.FromSeconds(30)));
            Assert.All(sound, sample => Assert.Equal(0, sample));
            Assert.False(microphone.IsLost);
        }
        finally
        {
            Microphone.IsAllowed = false;
            SDL3.SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            SDL3.SDL_ResetHint(SDL3.SDL_HINT_AUDIO_DRIVER);
        }
    }
}
