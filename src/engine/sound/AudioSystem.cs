using System.Diagnostics;
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Plays sound events. Banks contain the events, each playing event is an instance, and groups set the volume of many events.
/// Without a sound device everything works the same, but silently.
/// </summary>
public static class AudioSystem
{
    private static readonly List<SoundBank> _banks = [];
    private static readonly Dictionary<string, SoundGroup> _groups = [];
    private static readonly List<SoundInstance> _instances = [];
    private static float _eventUsage;
    private static Vector3 _listener;
    private static Vector3 _listenerRight = Vector3.UnitX;

    public static Mixer Mixer { get; private set; } = new();

    public static bool IsValid => GameLoop.IsRunning;
    public static bool IsMuted { get; private set; }
    public static bool IsPaused { get; private set; }

    /// <summary>
    /// Returns at once. The data is read and decoded in the background; if it is damaged or no sound bank, the bank's state becomes
    /// <see cref="SoundBankState.Error"/>.
    /// </summary>
    public static SoundBank LoadBank(Func<byte[]> read)
    {
        var bank = SoundBank.Load(read);
        _banks.Add(bank);
        bank.FinishLoading();
        return bank;
    }

    /// <summary>Finds a group that belongs to an event of a loaded bank, or a group above it.</summary>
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

    /// <returns>False if no loaded bank has this event.</returns>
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

    /// <summary>Finds or creates a group, together with the groups above it.</summary>
    internal static SoundGroup GroupFor(string path)
    {
        if (_groups.TryGetValue(path, out var group))
            return group;
        int slash = path.LastIndexOf('/');
        var parent = slash > "group:/".Length ? GroupFor(path[..slash]) : null;
        return _groups[path] = new SoundGroup(path, parent);
    }

    /// <summary>
    /// The volume on the left and right for a sound at a position. Sounds get quieter with distance, and louder on the side where
    /// they are.
    /// </summary>
    internal static (float Left, float Right) GainsAt(Vector3 position, float near, float far, float gain)
    {
        var offset = position - _listener;
        float distance = offset.Length();
        if (distance >= far || gain <= 0)
            return (0, 0);
        float reach = 1 - Maths.InverseLerp(near, far, distance);
        gain *= reach * reach;
        // Very near sounds are heard equally on both sides. The side matters more with distance.
        float side = distance < 0.01f
            ? 0
            : Vector3.Dot(offset / distance, _listenerRight) * Maths.Clamp01(distance / MathF.Max(near, 0.5f)) * 0.8f;
        float turn = (side + 1) * MathF.PI / 4;
        return (gain * MathF.Cos(turn) * 1.2f, gain * MathF.Sin(turn) * 1.2f);
    }

    internal static void Step(float seconds)
    {
        long start = Stopwatch.GetTimestamp();
        Advance(seconds);
        if (seconds > 0)
            _eventUsage += ((float)Stopwatch.GetElapsedTime(start).TotalSeconds / seconds * 100 - _eventUsage) * 0.05f;
    }

    /// <summary>What the sounds take at the moment.</summary>
    public static SoundUsage Usage => new(Mixer.Usage, _eventUsage, _banks.Sum(static bank => bank.Bytes), Mixer.PlayingCount, _instances.Count);

    private static void Advance(float seconds)
    {
        for (int i = 0; i < _banks.Count; i++)
            _banks[i].FinishLoading();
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
