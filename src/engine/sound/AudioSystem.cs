using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// The event sound engine: banks hold events, events make instances, groups hold volumes.
/// Without a sound device everything runs on, unheard.
/// </summary>
public static class AudioSystem
{
    private static readonly List<SoundBank> _banks = [];
    private static readonly Dictionary<string, SoundGroup> _groups = [];
    private static readonly List<SoundInstance> _instances = [];
    private static Vector3 _listener;
    private static Vector3 _listenerRight = Vector3.UnitX;

    public static Mixer Mixer { get; private set; } = new();

    public static bool IsValid => GameLoop.IsRunning;
    public static bool IsMuted { get; private set; }
    public static bool IsPaused { get; private set; }

    /// <summary>Returns at once and reads in the background. None for data that is no bank.</summary>
    public static SoundBank? LoadBank(byte[] data)
    {
        if (!SoundBank.LooksLikeBank(data))
        {
            Log.Error("A sound bank was refused: the data does not begin like one.");
            return null;
        }
        var bank = SoundBank.Load(data);
        _banks.Add(bank);
        bank.Settle();
        return bank;
    }

    /// <summary>A group that an event of a loaded bank belongs to, or one above it.</summary>
    public static SoundGroup? FindGroup(string path) => _groups.GetValueOrDefault(path);

    public static SoundEvent? FindEvent(string path)
    {
        foreach (var bank in _banks)
        {
            foreach (var found in bank.Events)
            {
                if (found.Path == path)
                    return found;
            }
        }
        return null;
    }

    /// <returns>False if no loaded bank has the event.</returns>
    public static bool PlayOneShot(string path, Vector3 at)
    {
        if (FindEvent(path) is not { } found)
            return false;
        var instance = found.Create();
        instance.Set3D(at);
        instance.Start();
        instance.Release();
        return true;
    }

    public static void MuteAll(bool muted) => IsMuted = muted;

    public static void PauseAll(bool paused)
    {
        IsPaused = paused;
        foreach (var instance in _instances)
            instance.Pause(paused);
    }

    public static void SetListener(Vector3 position, Vector3 forward, Vector3 up)
    {
        _listener = position;
        var right = Vector3.Cross(up, forward).Normalized();
        if (right != Vector3.Zero)
            _listenerRight = right;
    }

    // --- For the classes of this folder -------------------------------------------------------------------------

    internal static void Add(SoundInstance instance) => _instances.Add(instance);

    internal static void End(Func<SoundInstance, bool> which)
    {
        foreach (var instance in _instances)
        {
            if (which(instance))
                instance.End();
        }
    }

    internal static void Remove(SoundBank bank) => _banks.Remove(bank);

    internal static SoundGroup GroupFor(string path)
    {
        if (_groups.TryGetValue(path, out var known))
            return known;
        int slash = path.LastIndexOf('/');
        var parent = slash > "group:/".Length ? GroupFor(path[..slash]) : null;
        return _groups[path] = new SoundGroup(path, parent);
    }

    /// <summary>Gain of each side for a sound at a place: quieter with distance, towards the side where it is.</summary>
    internal static (float Left, float Right) Place(Vector3 at, float near, float far, float gain)
    {
        var way = at - _listener;
        float distance = way.Length();
        if (distance >= far || gain <= 0)
            return (0, 0);
        float reach = 1 - Maths.InverseLerp(near, far, distance);
        gain *= reach * reach;
        // Close sounds surround the listener; only with some distance do they take a side.
        float side = distance < 0.01f ? 0 : Vector3.Dot(way / distance, _listenerRight) * Maths.Clamp01(distance / MathF.Max(near, 0.5f)) * 0.8f;
        float turn = (side + 1) * MathF.PI / 4;
        return (gain * MathF.Cos(turn) * 1.2f, gain * MathF.Sin(turn) * 1.2f);
    }

    internal static void Step(float seconds)
    {
        for (int i = 0; i < _banks.Count; i++)
            _banks[i].Settle();
        int kept = 0;
        int end = _instances.Count;
        for (int i = 0; i < end; i++)
        {
            if (_instances[i].Step(seconds))
                _instances[kept++] = _instances[i];
        }
        _instances.RemoveRange(kept, end - kept);
    }

    internal static int PlayingCount => _instances.Count;

    internal static void Clear()
    {
        _banks.Clear();
        _groups.Clear();
        _instances.Clear();
        IsMuted = IsPaused = false;
        Mixer = new Mixer();
    }
}
