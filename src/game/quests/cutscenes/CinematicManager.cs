using System.Diagnostics.CodeAnalysis;
using Kx.Debug;
using Kx.Waiters;

/// <summary>Knows the cutscenes of the loaded scenes, and plays one at a time.</summary>
public class CinematicManager : SingletonManagerBase<CinematicManager>
{
    private readonly Dictionary<string, Cutscene> _cutsceneLookup = [];
    private Cutscene? _cutsceneToPlayOnLevelLoad;

    /// <summary>True while the manager can be used.</summary>
    public static bool Initialized { get; private set; }

    public Cutscene? CurrentlyPlayingCutscene { get; private set; }
    public Cutscene[] AvailableCutscenes { get; private set; } = [];
    public Cutscene[] AllCutsceneNames { get; private set; } = [];

    /// <summary>Cutscenes never start on their own: graphs start them.</summary>
    public bool IsAutoPlayFunctionalityEnabled => false;

    public bool IsCutsceneActive => CurrentlyPlayingCutscene.Exists();

    public override void MStart()
    {
        base.MStart();
        CoreWindowManager.IsFilmPlaying = static () => instance.OrNull() is { IsCutsceneActive: true };
        DebugConsole.AddDebugButtons(this);
        this.Listen<Message>(CoreEventID.LevelLoaded, Reload);
        Initialized = true;
    }

    public override void MOnDestroy()
    {
        base.MOnDestroy();
        DebugConsole.RemoveDebugButtons(this);
        _cutsceneToPlayOnLevelLoad = null;
        Initialized = false;
    }

    /// <summary>Parties don't take players out of talks and films, so the server must know.</summary>
    public override void MUpdate()
    {
        base.MUpdate();
        if (NetworkManager.IsLoggedIn)
            BusyHold.NoteStory(IsCutsceneActive || DialogueTreeController.IsPlayerInTalk);
    }

    /// <summary>Finds the cutscenes of a new level. Does nothing while a cutscene is playing.</summary>
    public void Reload(Message message)
    {
        // How often somebody has seen a cutscene is stored for each player.
        if (!IsCutsceneActive)
            this.DoAfter(static () => UserManager.Me is not null, FindCutscenes);
    }

    private void FindCutscenes()
    {
        _cutsceneLookup.Clear();
        _cutsceneToPlayOnLevelLoad = null;
        foreach (var cutscene in Objects.All<Cutscene>())
        {
            try
            {
                if (cutscene.CanBeNamed)
                    _cutsceneLookup.Add(cutscene.CutsceneName, cutscene);
                if (cutscene.ApplicableSceneName == Scenes.Active.Name)
                    InitializeCutscene(cutscene);
            }
            catch (Exception exception) when (exception is ArgumentException or InvalidOperationException)
            {
                Dbg.LogError($"The cutscene \"{cutscene.CutsceneName}\" can't be played: {exception.Message}", cutscene);
            }
        }
        AllCutsceneNames = [.. _cutsceneLookup.Values];
        AvailableCutscenes = [.. AllCutsceneNames.Where(static cutscene => cutscene.IsInitialized)];
    }

    public void InitializeCutscene(Cutscene cutscene)
    {
        cutscene.Initialize();
        if (!cutscene.AutoPlayOnLevelLoad)
            return;
        if (_cutsceneToPlayOnLevelLoad.Exists())
        {
            throw new InvalidOperationException(
                "Cannot set more than one cutscene to play when the level loads. Only one cutscene can play at a time");
        }
        _cutsceneToPlayOnLevelLoad = cutscene;
    }

    public bool TryPlayCutscene(Cutscene cutscene) => TryPlayCutscene(cutscene, false);

    public bool TryPlayCutscene(Cutscene cutscene, bool force)
    {
        if (IsCutsceneActive || !cutscene.TryPlay(force, OnCutsceneEnded))
            return false;
        // It may have ended at once.
        CurrentlyPlayingCutscene = cutscene.PlaybackState.IsStopped() ? null : cutscene;
        return true;
    }

    [DebugButton("Play Cutscene", "Cutscenes")]
    public bool TryPlayCutscene(string cutscene) => TryPlayCutscene(cutscene, false);

    public bool TryPlayCutscene(string cutscene, bool force)
    {
        if (!_cutsceneLookup.GetValueOrDefault(cutscene).Exists())
            FindAdded(cutscene);
        return TryGetCutscene(cutscene, out var found, true) && TryPlayCutscene(found, force);
    }

    /// <summary>Finds a cutscene whose scene was loaded beside the level.</summary>
    private void FindAdded(string name)
    {
        var named = Objects.All<Cutscene>().FirstOrDefault(cutscene => cutscene.CanBeNamed && cutscene.CutsceneName == name);
        if (UserManager.Me is null || named.OrNull() is not { } added)
            return;
        added.Initialize();
        _cutsceneLookup[name] = added;
    }

    [DebugButton("Force Play Cutscene", "Cutscenes")]
    public bool TryForcePlayCutscene(string cutscene) => TryPlayCutscene(cutscene, true);

    /// <summary>The skip buttons of all cutscenes call this.</summary>
    [DebugButton("Skip Cutscene", "Cutscenes")]
    public void TrySkipCutscene() => TrySkipCutscene(false);

    public bool TrySkipCutscene(bool force) => CurrentlyPlayingCutscene.OrNull()?.TrySkip(force) == true;

    [DebugButton("Force Skip Cutscene", "Cutscenes")]
    public bool TryForceSkipCutscene() => TrySkipCutscene(true);

    /// <param name="cutscene">Its name.</param>
    /// <param name="matchingCutscene">The cutscene, if there is one with this name.</param>
    /// <param name="requireInitialization">Whether only a cutscene that can be played counts.</param>
    public bool TryGetCutscene(string cutscene, [NotNullWhen(true)] out Cutscene? matchingCutscene, bool requireInitialization)
    {
        matchingCutscene = Initialized ? _cutsceneLookup.GetValueOrDefault(cutscene).OrNull() : null;
        return matchingCutscene.Exists() && (!requireInitialization || matchingCutscene.IsInitialized);
    }

    public void OnCutsceneEnded(CutscenePlaybackState playbackState) => CurrentlyPlayingCutscene = null;
}
