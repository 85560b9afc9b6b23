namespace Tamsel.Engine;

/// <summary>Some of the tweens that there are. What is done to them may end them or begin others.</summary>
public readonly struct TweenSelection
{
    private readonly List<Tween> _all;
    private readonly object _wanted;
    private readonly bool _byTarget;

    internal TweenSelection(List<Tween> all, object wanted, bool byTarget) => (_all, _wanted, _byTarget) = (all, wanted, byTarget);

    public Enumerator GetEnumerator() => new(this);

    public void PlayForward()
    {
        foreach (var tween in this)
            tween.PlayForward();
    }

    public void PlayBackwards()
    {
        foreach (var tween in this)
            tween.PlayBackwards();
    }

    public void Pause()
    {
        foreach (var tween in this)
            tween.Pause();
    }

    public void Rewind()
    {
        foreach (var tween in this)
            tween.Rewind();
    }

    public void Complete()
    {
        foreach (var tween in this)
            tween.Complete();
    }

    internal static bool HasId(Tween tween, object id) => tween.Id is { } own && (ReferenceEquals(own, id) || own.Equals(id));

    internal static bool Changes(Tween tween, object target) =>
        ReferenceEquals(tween.Target, target) || target is SceneObject whole && tween.Target is Component part && part.SceneObject == whole;

    public struct Enumerator
    {
        private readonly TweenSelection _selection;
        private readonly int _end;
        private int _at;

        internal Enumerator(TweenSelection selection)
        {
            _selection = selection;
            _end = selection._all.Count;
            _at = -1;
        }

        public readonly Tween Current => _selection._all[_at];

        public bool MoveNext()
        {
            var all = _selection._all;
            while (++_at < _end && _at < all.Count)
            {
                var tween = all[_at];
                if (tween is { IsActive: true, IsPart: false } && (_selection._byTarget ? Changes(tween, _selection._wanted) : HasId(tween, _selection._wanted)))
                    return true;
            }
            return false;
        }
    }
}
