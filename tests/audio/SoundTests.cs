/*
 * Checks how sounds follow the objects that play them and how their banks are loaded, kept and
 * unloaded. Play only asks for a sound: while the bank loads, the object has no info for the
 * event, so the tests wait with Until before they look at GetInfo or the instance. Silence is
 * checked only after the bank has loaded or some time has passed, since before that it would prove
 * nothing. Two tests make the content server refuse banks to see how the game goes on without
 * them.
 */
using Microsoft.AspNetCore.Http;
using Tamsel.Server;
using Tamsel.Ui.Tests;

namespace Tamsel.Audio.Tests;

public class SoundTests : UiTest
{
    [Fact]
    public void Sounds_load_their_bank_and_go_with_their_object()
    {
        StartGame();
        var beach = new SceneObject("Beach");
        var waves = new TamselAudioInfo("event:/World/Waves");
        var fountain = new TamselAudioInfo("event:/World/Fountain");
        waves.Play(beach);
        fountain.Play(beach); // the same bank, in the same frame
        Until(() => beach.Get<TamselAudioBehaviour>() is { } heard && heard.GetInfo(waves) is not null && heard.GetInfo(fountain) is not null);
        // The instance is taken before Stop, because GetInfo returns null afterwards.
        var sound = beach.Get<TamselAudioBehaviour>()!.GetInfo(waves)!.Instance;
        waves.Stop(beach);
        Assert.Null(beach.Get<TamselAudioBehaviour>()!.GetInfo(waves));
        var other = beach.Get<TamselAudioBehaviour>()!.GetInfo(fountain)!.Instance;
        beach.Destroy();
        Run(0.5f);
        // One sound was stopped and the other lost its object; both instances must be released.
        Assert.False(sound.IsValid || other.IsValid);
        Assert.Empty(TamselAudioManager.instance!.tamselAudioBehaviours);
    }

    [Fact]
    public void A_loop_goes_on_when_another_object_with_the_same_loop_leaves()
    {
        StartGame();
        SceneObject near = new("Near"), far = new("Far");
        var waves = new TamselAudioInfo("event:/World/Waves");
        waves.Play(near);
        waves.Play(far);
        Until(() => Sound(near) is not null && Sound(far) is not null);
        // Only the sound of the destroyed object may end, though both objects play the same event.
        far.Destroy();
        Run(0.5f);
        Assert.True(Sound(near)!.IsPlaying);

        // Killing an event silences all objects, but each can play it again.
        waves.Kill(new SceneObject("Other"));
        Run(0.5f);
        waves.Play(near);
        Run(0.5f);
        Assert.True(Sound(near)!.IsPlaying);

        // Null until the object has its behaviour and the bank has loaded.
        SoundInstance? Sound(SceneObject on) => on.Get<TamselAudioBehaviour>()?.GetInfo(waves)?.Instance;
    }

    [Fact]
    public void Sounds_stopped_before_they_load_stay_silent()
    {
        StartGame();
        var emitter = new SceneObject("Fountain").Add<TamselAudioEmitter>(made => made.audioInfo = new TamselAudioInfo("event:/World/Fountain"));
        // Both calls come in one frame, before the bank can be there. The sound must not start
        // late when the bank arrives, so the object doesn't even get a behaviour.
        emitter.Play();
        emitter.Stop();
        Until(() => TamselAudioManager.instance!.BankIsLoadedForEvent("event:/World/Fountain") == SoundBankState.Loaded);
        Run(0.5f);
        Assert.Null(emitter.Get<TamselAudioBehaviour>());
        Assert.False(TamselAudioManager.instance!.UnloadBank("Master Bank"));
    }

    [Fact]
    public void Plays_that_wait_for_the_same_bank_are_heard_as_one()
    {
        StartGame();
        var table = new SceneObject("Table");
        var hit = new TamselAudioInfo("event:/Parlor/ParlorCloth");
        // Four plays in one frame all wait for the bank. If each were started when it arrives, the
        // highest count would be 4 instead of 1.
        for (int i = 0; i < 4; i++)
            hit.Play(table);
        int most = 0;
        // The condition also takes the measurement each time it is asked. It ends when something
        // was heard and all is silent again.
        Until(() =>
        {
            most = Math.Max(most, AudioSystem.Usage.Instances);
            return most > 0 && AudioSystem.Usage.Instances == 0;
        });
        Assert.Equal(1, most);
    }

    /// <summary>"Next" uses the dot of the next page, which has a sound of its own.</summary>
    [Fact]
    public void A_button_that_uses_another_one_is_heard_once()
    {
        StartGame();
        SceneObject? pages = null;
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>("ui/gallery/StepsSample", null, UI_CanvasRoot.instance!.PopupCanvas.Transform, true,
            sample => pages = sample);
        Until(() => pages.Exists());
        Run(0.5f);
        var next = pages!.GetAllInChildren<TamselButton>().Single(static button => button.SceneObject.Name == "NextButton");
        var dot = pages.GetAllInChildren<TamselButton>().First(static button => button.SceneObject.Name == "StepDot");
        // The tuple is evaluated from left to right, so the sound of "Next" has ended before the
        // dot is clicked.
        Assert.Equal((1, 1), (HeardAfter(next), HeardAfter(dot)));

        int HeardAfter(TamselButton button)
        {
            button.SimulateClick();
            int most = 0;
            Until(() =>
            {
                most = Math.Max(most, AudioSystem.Usage.Instances);
                return most > 0 && AudioSystem.Usage.Instances == 0;
            });
            return most;
        }
    }

    [Fact]
    public void Parameters_start_a_silent_sound_only_while_its_emitter_is_on()
    {
        StartGame();
        var emitter = new SceneObject("Stones").Add<TamselAudioEmitter>(made => made.audioInfo = new TamselAudioInfo("event:/World/StoneHum"));
        ParamRef[] middle = [new() { Name = "middle", Value = 1 }];
        // Nobody calls Play: setting the parameter alone must start the sound. After Stop, on an
        // inactive object, the same call must leave it silent.
        emitter.SetParameters(middle);
        Until(() => Hums());
        emitter.Stop();
        emitter.SceneObject.SetActive(false);
        emitter.SetParameters(middle);
        Run(0.5f);
        Assert.False(Hums());

        bool Hums() => emitter.Get<TamselAudioBehaviour>()?.GetInfo(emitter.audioInfo) is not null;
    }

    [Fact]
    public void Banks_are_unloaded_between_levels_and_come_back()
    {
        StartGame();
        var waves = new TamselAudioInfo("event:/World/Waves");
        var manager = TamselAudioManager.instance!;
        // The second round shows that a bank can be loaded again after it was unloaded.
        foreach (string name in new[] { "Beach", "Port" })
        {
            waves.Play(new SceneObject(name));
            Frames(2);
            // A bank that is still loading stays, because something wants to play it.
            manager.UnloadAllBanks();
            Until(() => manager.BankIsLoadedForEvent(waves.eventRef) == SoundBankState.Loaded);
            Frames(3);

            // What the next level plays stays loaded, too.
            manager.EndAllSounds();
            // The new sound must be asked for before the unused banks are unloaded, as that is
            // what keeps the bank.
            waves.Play(new SceneObject("Harbour"));
            Frames(2);
            manager.UnloadUnusedBanks();
            Frames(3);
            Assert.Equal(SoundBankState.Loaded, manager.BankIsLoadedForEvent(waves.eventRef));
            manager.EndAllSounds();
            manager.UnloadUnusedBanks();
            // An unloaded bank is reported as Error, so this waits for the unloading and not for a
            // failure.
            Until(() => manager.BankIsLoadedForEvent(waves.eventRef) == SoundBankState.Error);

            waves.Play(new SceneObject("Pier"));
            Until(() => manager.BankIsLoadedForEvent(waves.eventRef) == SoundBankState.Loaded);
            Frames(3);
            // Adding the component is enough to unload the bank, although nobody has ended the
            // sound of "Pier".
            new SceneObject("Loading").Add<TamselAudioUnloadBank>();
            Until(() => manager.BankIsLoadedForEvent(waves.eventRef) == SoundBankState.Error);
        }
    }

    [Fact]
    public void A_loop_that_is_stopped_while_its_bank_loads_stays_silent()
    {
        StartGame();
        var beach = new SceneObject("Beach");
        var waves = new TamselAudioInfo("event:/World/Waves");
        waves.Play(beach);
        Frames(2);
        waves.Stop(beach);
        Until(() => TamselAudioManager.instance!.BankIsLoadedForEvent(waves.eventRef) == SoundBankState.Loaded);
        Run(0.5f);
        Assert.Null(beach.Get<TamselAudioBehaviour>()!.GetInfo(waves));
        // The earlier Stop must not hold back a later Play. The bank is loaded by now, so two
        // frames are enough.
        waves.Play(beach);
        Frames(2);
        Assert.NotNull(beach.Get<TamselAudioBehaviour>()!.GetInfo(waves));
    }

    /// <summary>A game that is played again begins after the last one has gone.</summary>
    [Fact]
    public void The_music_of_the_land_stays_silent_between_games_and_comes_back_slowly()
    {
        StartGame();
        new TamselAudioInfo("event:/Music/Island").Play(new SceneObject("Land"));
        Until(static () => AudioSystem.FindGroup("group:/Music/World") is not null);
        var music = AudioSystem.FindGroup("group:/Music/World")!;
        for (int games = 0; games < 2; games++)
        {
            var game = new SceneObject("Game");
            game.Add<LevelMusicHold>();
            Frames(3);
            // The first game finds the music at full volume and may fade it out. The second starts
            // two frames after the first has gone, so the music must still be almost silent.
            Assert.True(games == 0 || music.Volume < 0.1f, "The music bursts into the second game.");
            Run(1.5f);
            Assert.Equal(0, music.Volume);
            game.Destroy();
            Frames(2);
        }
        Run(0.5f);
        // Half a second after the last game the volume must be on its way, neither silent nor
        // full; a second later it has arrived at 1.
        Assert.InRange(music.Volume, 0.1f, 0.9f);
        Run(1);
        Assert.Equal(1, music.Volume);
    }

    [Fact]
    public void A_bank_whose_download_failed_is_loaded_later()
    {
        StartGame();
        var content = Part<ContentServer>();
        // Null lets a request through to the content server; only paths with "world" are answered
        // with "not found".
        content.Interception = (path, _) => path.Contains("world") ? Results.NotFound() : null;
        var beach = new SceneObject("Beach");
        var waves = new TamselAudioInfo("event:/World/Waves");
        waves.Play(beach);
        UntilError("could not be loaded. Later sounds try again.");
        ExpectErrors("could not be loaded. Later sounds try again.");
        content.Interception = null;
        // The game waits ten seconds before it asks again.
        Run(11);
        // Played again, because the sound asked for during the failure isn't expected to start by
        // itself.
        waves.Play(beach);
        Until(() => beach.Get<TamselAudioBehaviour>()!.GetInfo(waves) is not null);
    }

    [Fact]
    public void Without_its_sounds_the_game_starts_all_the_same()
    {
        // Set before the game starts, since the master bank is asked for at the start.
        Part<ContentServer>().Interception = (path, _) => path.Contains("master")
            ? Results.NotFound() : null;
        StartGame();
        // Without the bank there is no manager at all, so the window and its button have to work
        // without one.
        Assert.Null(TamselAudioManager.instance);
        UI_Window_OkPopup.OpenWindow(inMessage: "Unheard");
        Opened<UI_Window_OkPopup>();
        Press("UI_Window_OkPopup/OkButton");
        ExpectErrors("There is no sound: the master bank is missing");
    }
}
