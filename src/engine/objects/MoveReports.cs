namespace Tamsel.Engine;

/// <summary>The subsystems that can ask for moved transforms.</summary>
[Flags]
internal enum MoveChannels : byte { Physics = 1, Drawing = 2, Interface = 4 }

/// <summary>
/// Collects the transforms that have moved since a subsystem last asked, so that it doesn't have to check every object.
/// Transforms that were destroyed meanwhile are left out when the list is read.
/// </summary>
internal static class MoveReports
{
    private static readonly List<Transform> _physics = [];
    private static readonly List<Transform> _drawing = [];
    private static readonly List<Transform> _interface = [];

    internal static void Add(Transform moved, MoveChannels channels)
    {
        if ((channels & MoveChannels.Physics) != 0)
            _physics.Add(moved);
        if ((channels & MoveChannels.Drawing) != 0)
            _drawing.Add(moved);
        if ((channels & MoveChannels.Interface) != 0)
            _interface.Add(moved);
    }

    /// <summary>Appends the reported transforms of a channel to the caller's list, and clears the channel.</summary>
    internal static void Drain(MoveChannels channel, List<Transform> into)
    {
        var list = channel switch
        {
            MoveChannels.Physics => _physics,
            MoveChannels.Drawing => _drawing,
            _ => _interface,
        };
        foreach (var moved in list)
        {
            moved.Drained(channel);
            if (!moved.IsDead && moved.Watches(channel))
                into.Add(moved);
        }
        list.Clear();
    }

    internal static void Clear()
    {
        _physics.Clear();
        _drawing.Clear();
        _interface.Clear();
    }
}
