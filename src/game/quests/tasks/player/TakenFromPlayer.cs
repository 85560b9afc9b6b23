/// <summary>
/// Remembers what the graphs of this object have taken from the player: the view, the keys, the HUD or most of its buttons, the names above
/// creatures, the music of the level. Gives all of it back when the object goes away, for example because the player leaves the level in the
/// middle of a graph, and when a talk breaks off.
/// </summary>
public sealed class TakenFromPlayer : Behaviour
{
    /// <summary>The longest fade of music, in seconds.</summary>
    private const float MusicFade = 3;

    private readonly List<VirtualCamera> _views = [];
    private int _keys, _hud, _names;
    private bool _buttons;
    private (TamselAudioInfo Sound, SceneObject Player)? _music;

    /// <summary>The mode of the player's camera before the graph changed it.</summary>
    private PlayerCameraMode? _mode;

    public static void Keys(SceneObject owner, bool takes) => Count(ref owner.GetOrAdd<TakenFromPlayer>()._keys, takes, SendKeys);
    public static void Hud(SceneObject owner, bool takes) => Count(ref owner.GetOrAdd<TakenFromPlayer>()._hud, takes, SendHud);
    public static void Names(SceneObject owner, bool takes) => Count(ref owner.GetOrAdd<TakenFromPlayer>()._names, takes, SendNames);

    public static void Buttons(SceneObject owner, bool takes) => UI_Window_HUD.SetOnboardingMode(owner.GetOrAdd<TakenFromPlayer>()._buttons = takes);

    [NotYetUsed("Belongs to SetCameraMode.")]
    public static void CameraMode(SceneObject owner, PlayerCamera camera, PlayerCameraMode mode)
    {
        var taken = owner.GetOrAdd<TakenFromPlayer>();
        taken._mode ??= camera.Mode;
        camera.Mode = mode;
        if (taken._mode == mode)
            taken._mode = null;
    }

    /// <summary>The view now belongs to another camera, or no longer does.</summary>
    public static void View(SceneObject owner, VirtualCamera camera, bool takes)
    {
        var views = owner.GetOrAdd<TakenFromPlayer>()._views;
        views.Remove(camera);
        if (takes)
            views.Add(camera);
    }

    /// <summary>Plays other music instead of the level's. An empty text brings the level's back.</summary>
    public static void Music(SceneObject owner, string sound)
    {
        var taken = owner.GetOrAdd<TakenFromPlayer>();
        taken.StopMusic();
        if (sound.Length == 0)
            return;
        var player = new SceneObject("Music");
        player.Add<LevelMusicHold>();
        taken._music = (new TamselAudioInfo(sound), player);
        taken._music.Value.Sound.Play(player);
    }

    private void StopMusic()
    {
        if (_music is not { } music)
            return;
        _music = null;
        music.Sound.Stop(music.Player);
        music.Player.OrNull()?.Destroy(MusicFade);
    }

    /// <summary>Gives back all that the graphs of an object still have.</summary>
    public static void GiveBack(SceneObject owner) => owner.Get<TakenFromPlayer>().OrNull()?.GiveBack();

    private static void Count(ref int taken, bool takes, Action<bool> send)
    {
        taken = Math.Max(taken + (takes ? 1 : -1), 0);
        send(takes);
    }

    private static void SendKeys(bool takes) => CoreMessageManager.SendMessage(new DisableGameplayActionCategoryMessage(takes));
    private static void SendHud(bool takes) => CoreMessageManager.SendMessage(new HideHUDCommand(takes));
    private static void SendNames(bool takes) => CoreMessageManager.SendMessage(new HideNamebarsCommand(takes));

    protected override void OnDestroy() => GiveBack();

    private void GiveBack()
    {
        foreach (var view in _views)
            BorrowedView.GiveBackAtOnce(view);
        _views.Clear();
        StopMusic();
        if (_mode is { } before)
            PlayerCamera.instance.OrNull()?.Mode = before;
        _mode = null;
        if (_buttons)
            UI_Window_HUD.SetOnboardingMode(_buttons = false);
        while (_keys > 0)
            Count(ref _keys, false, SendKeys);
        while (_hud > 0)
            Count(ref _hud, false, SendHud);
        while (_names > 0)
            Count(ref _names, false, SendNames);
    }
}
