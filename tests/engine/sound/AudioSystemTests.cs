/*
 * Checks the sound events of AudioSystem from the loading of a bank to the mixed samples. Bank and
 * Event build a small bank in memory around one short clip, and the tests then start events by
 * path and let frames pass. What happened is read from PlayingCount and IsValid, or from the
 * samples of the mixer. The numbers of frames matter, since they are set against the length of the
 * clip and of its fade.
 */
using System.Numerics;
using SDL;

namespace Tamsel.Engine.Tests;

public class AudioSystemTests : EngineTest
{
    /// <summary>
    /// 4800 samples at 48000 a second last 0.1 seconds. The samples are equal, so the level in the
    /// mix depends on the gain alone and not on the moment of listening.
    /// </summary>
    private static readonly SoundClip _beep = new("beep", [.. Enumerable.Repeat((short)16000, 4800)], 1, 48000);

    private static byte[] Bank(params SoundEventData[] events) => SoundBank.Encode(events, [_beep]);

    private static SoundEventData Event(string path, Action<SoundEventData>? more = null)
    {
        var data = new SoundEventData { Path = path, Sounds = { "beep" }, FadeOut = 0.1f };
        more?.Invoke(data);
        return data;
    }

    [Fact]
    public void One_shots_end_by_themselves_and_loops_after_their_fade()
    {
        var bank = AudioSystem.LoadBank(() => Bank(Event("event:/a"), Event("event:/b", e => e.Loops = true)));
        Assert.Equal(SoundBankState.Loaded, bank.State);

        Assert.True(AudioSystem.PlayOneShot("event:/a", Vector3.Zero));
        var loop = AudioSystem.FindEvent("event:/b")!.Create();
        loop.Start();
        Frames(20);
        // The one-shot has run out after its 0.1 seconds, so only the loop is counted.
        Assert.Equal(1, AudioSystem.PlayingCount);

        loop.Release();
        Frames(20);
        // Release alone doesn't end a loop that plays. It goes once Stop has been called and the
        // fade of 0.1 seconds is over: still there after 3 frames, gone after 10 more.
        Assert.True(loop.IsValid);
        loop.Stop();
        Frames(3);
        Assert.True(loop.IsValid);
        Frames(10);
        Assert.False(loop.IsValid);
        Assert.Equal(0, AudioSystem.PlayingCount);
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 3)]
    public void Equal_sounds_that_begin_together_are_heard_once_unless_they_have_a_place(bool hasPlace, int heard)
    {
        AudioSystem.LoadBank(() => Bank(Event("event:/a", e => e.Is3D = hasPlace)));
        for (int i = 0; i < 3; i++)
            AudioSystem.PlayOneShot("event:/a", Vector3.Zero);
        Frames(3);
        Assert.Equal(heard, AudioSystem.PlayingCount);
        AudioSystem.PlayOneShot("event:/a", Vector3.Zero);
        Frames();
        // The later sound is counted on top of the earlier ones, so only sounds that start
        // together are merged. This needs the clip to outlast these four frames.
        Assert.Equal(heard + 1, AudioSystem.PlayingCount);
    }

    [Fact]
    public void Players_destroyed_while_they_play_leave_their_voices_to_others()
    {
        for (int i = 0; i < 100; i++)
        {
            // A looping clip doesn't end by itself. A voice that stayed with its destroyed player
            // would be taken for good, and a later round could find none.
            var player = new SceneObject("brook").Add<ClipPlayer>(it => (it.Clip, it.Loop, it.PlayOnEnable) = (_beep, true, true));
            Assert.True(player.IsPlaying, $"number {i} is heard");
            player.SceneObject.DestroyNow();
            Frames(3);
        }
    }

    [Fact]
    public void Groups_places_and_parameters_set_the_gain()
    {
        AudioSystem.LoadBank(() => Bank(Event("event:/x", e =>
        {
            e.Loops = e.Is3D = true;
            e.Group = "group:/SFX/World";
            e.Parameters.Add(new SoundParameterData { Name = "Size", Default = 1, Volume = Curve.Linear() });
        })));
        // The listener looks along Z with Y up, which puts positive X on its right.
        AudioSystem.SetListener(Vector3.Zero, Vector3.UnitZ, Vector3.UnitY);
        var instance = AudioSystem.FindEvent("event:/x")!.Create();
        instance.Set3D(new Vector3(5, 0, 0));
        instance.Start();

        var (left, right) = Listen();
        Assert.True(right > left * 2, "a sound on the right is heard there");
        AudioSystem.FindGroup("group:/SFX")!.Volume = 0.5f;
        // Half the volume on SFX halves a sound in SFX/World, so a group passes its gain on to the
        // groups below it.
        Assert.Equal(right / 2, Listen().Right, 0.01f);
        Assert.True(instance.SetParameter("Size", 0.5f));
        // The linear curve turns a Size of 0.5 into half the volume, which multiplies with the
        // group's half: a quarter of the first level.
        Assert.Equal(right / 4, Listen().Right, 0.01f);
        Assert.False(instance.SetParameter("Colour", 1));
        instance.Set3D(new Vector3(100, 0, 0));
        Assert.Equal(0, Listen().Right, 0.001f);

        (float Left, float Right) Listen()
        {
            Frames(3);
            var samples = new float[2048];
            AudioSystem.Mixer.Read(samples);
            // Left and right alternate in the buffer. The last pair is the furthest from the
            // change before it, so a short glide of the gain doesn't disturb the result.
            return (samples[^2], samples[^1]);
        }
    }

    [Fact]
    public void Foreign_and_damaged_banks_are_refused_with_one_line()
    {
        var whole = Bank(Event("event:/a"));
        // Nine bytes that are no bank at all, then the first half of a real one. Both must end in
        // the Error state and not in an exception.
        foreach (byte[] data in (byte[][])[[1, 2, 3, 4, 5, 6, 7, 8, 9], whole[..(whole.Length / 2)]])
        {
            Assert.Equal(SoundBankState.Error, AudioSystem.LoadBank(() => data).State);
            ExpectError("damaged");
        }
        Assert.False(AudioSystem.PlayOneShot("event:/a", Vector3.Zero));
    }

    [Fact]
    public void An_unloaded_bank_takes_its_sounds_along()
    {
        var bank = AudioSystem.LoadBank(() => Bank(Event("event:/b", e => e.Loops = true)));
        var loop = AudioSystem.FindEvent("event:/b")!.Create();
        loop.Start();
        Frames(2);
        // The loop is neither stopped nor released here, so only the unloading can end it.
        bank.Unload();
        Frames(3);
        Assert.False(loop.IsValid);
        Assert.Null(AudioSystem.FindEvent("event:/b"));
    }

    /// <summary>The sound service of the system has also restarted then, or only started now.</summary>
    [Fact]
    public void A_headset_that_is_switched_on_later_is_used()
    {
        Microphone.IsAllowed = true;
        try
        {
            // No driver has this name, so no output can be opened until the hint changes. Nothing
            // here asks for a restart: the module has to find the driver by itself during the
            // frames.
            SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "none yet");
            Frames(300);
            Assert.False(Modules.Sound.HasOutput);
            SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "dummy");
            Frames(300);
            Assert.True(Modules.Sound.HasOutput);
        }
        finally
        {
            Microphone.IsAllowed = false;
            Modules.Sound.Stop();
            SDL3.SDL_ResetHint(SDL3.SDL_HINT_AUDIO_DRIVER);
        }
    }
}
