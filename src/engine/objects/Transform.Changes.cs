using System.Numerics;

namespace Tamsel.Engine;

public partial class Transform
{
    /// <summary>True after this transform or a parent has changed, until code sets it back to false.</summary>
    public bool HasChanged
    {
        get => _hasChanged;
        set
        {
            // While the world matrix is out of date, further moves don't set this flag again. Updating the matrix here makes sure
            // that the next move does.
            if (!value && _stale)
                UpdateWorld();
            _hasChanged = value;
        }
    }

    /// <summary>Reports moves of this transform on these channels from now on: one report each time until the channel is read.</summary>
    internal void Watch(MoveChannels channels)
    {
        _watched |= channels;
        Report();
    }

    internal void Drained(MoveChannels channel)
    {
        _reported &= ~channel;
        if (_stale)
            UpdateWorld();
    }

    internal bool Watches(MoveChannels channel) => (_watched & channel) != 0;

    /// <summary>Whether it has moved since the channel was last read.</summary>
    internal bool HasReported(MoveChannels channel) => (_reported & channel) != 0;

    private protected void Moved()
    {
        LocalChanged();
        if (_stale)
            Report();
        else
            MarkStale();
    }

    /// <summary>The position, rotation or scale of this object itself has changed, not only that of a parent.</summary>
    private protected virtual void LocalChanged() { }

    private void MarkStale()
    {
        _stale = true;
        _hasChanged = true;
        Report();
        foreach (var child in SceneObject.ChildList)
        {
            var below = child.Transform;
            if (!below._stale)
                below.MarkStale();
        }
    }

    private void Report()
    {
        var news = _watched & ~_reported;
        if (news == 0)
            return;
        _reported |= news;
        MoveReports.Add(this, news);
    }

    void IFieldHooks.AfterRead() => Moved();

    /// <summary>Converts from local space to that of the parent.</summary>
    internal Matrix4x4 LocalMatrix
    {
        get
        {
            var matrix = Matrix4x4.CreateScale(_scale);
            if (!_rotation.IsIdentity)
                matrix *= Matrix4x4.CreateFromQuaternion(_rotation);
            matrix.Translation = LocalPosition;
            return matrix;
        }
    }

    private void UpdateWorld()
    {
        _world = LocalMatrix;
        if (ParentTransform is { } parent)
            _world *= parent.LocalToWorld;
        _stale = false;
    }

    internal virtual void ParentChanged() => Moved();
    internal virtual void OrderChanged() { }

    // Every object has a transform, so an index of them would only repeat the list of all objects.
    private protected override void Joined() { }
    private protected override void Left() { }
}
