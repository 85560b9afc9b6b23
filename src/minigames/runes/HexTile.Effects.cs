// What is seen when a rune scores.
public partial class HexTile
{
    private const float MoveSeconds = 0.2f, RestSeconds = 0.1f, FlySeconds = 0.5f, RestoreSeconds = 0.25f;

    private readonly List<SceneObject> _scoreIcons = [];
    private readonly List<Sequence> _sequences = [];

    /// <summary>Lets copies of the icon fly to a place, as many as the combo is high.</summary>
    /// <param name="inCombo">1, 2 or 4.</param>
    /// <param name="inMoveTo">Where the copies go.</param>
    /// <param name="inDelay">In seconds.</param>
    /// <param name="inFinished">Called once for each copy.</param>
    public void DoTileScoredEffect(int inCombo, Transform inMoveTo, float inDelay, Action<HexTile> inFinished)
    {
        if (!iconRenderer.Exists())
        {
            for (int i = 0; i < inCombo; i++)
                inFinished(this);
            return;
        }
        var (spread, scale) = inCombo switch
        {
            2 => (new Vector2(0.04f, 0), new Vector3(0.055f)),
            4 => (new Vector2(0.03f, 0.03f), new Vector3(0.04f)),
            _ => (Vector2.Zero, _originalScale),
        };
        for (int i = 0; i < inCombo; i++)
        {
            var icon = iconRenderer.SceneObject.Copy(iconRenderer.SceneObject.Parent, active: true);
            var place = new Vector3(i % 2 == 0 ? -spread.X : spread.X, 0.01f, i < 2 ? spread.Y : -spread.Y);
            _scoreIcons.Add(icon);
            _sequences.Add(Fly(icon, place, scale, inMoveTo, inDelay, inFinished));
        }
        // The icon may still be growing back after the piece before this one.
        Tweens.Kill(iconRenderer.Transform);
        iconRenderer.Transform.LocalScale = Vector3.Zero;
    }

    private Sequence Fly(SceneObject icon, Vector3 place, Vector3 scale, Transform target, float delay, Action<HexTile> finished)
    {
        var it = icon.Transform;
        return Tweens.Sequence(icon)
            .Insert(delay, it.TweenLocalPosition(place, MoveSeconds).Eased(Ease.OutQuad))
            .Insert(delay, it.TweenScale(scale, MoveSeconds).Eased(Ease.OutQuad))
            .CallAt(delay, RunesAudio.PlayRuneIconMove)
            .Insert(delay + MoveSeconds + RestSeconds, it.TweenPosition(target.Position, FlySeconds).Eased(Ease.InQuad))
            .Insert(delay + MoveSeconds + RestSeconds, it.TweenScale(_originalScale / 2, FlySeconds).Eased(Ease.InQuad))
            .Call(() =>
            {
                icon.Destroy();
                finished(this);
            });
    }

    /// <summary>Lets the icon grow back after the rune has scored.</summary>
    public void DoRuneIconRestoreEffect()
    {
        _scoreIcons.Clear();
        _sequences.Clear();
        if (iconRenderer.Exists())
        {
            iconRenderer.Transform.TweenScale(_originalScale, RestoreSeconds).Eased(Ease.OutBack).After(0.5f)
                .OnStart(RunesAudio.PlayRuneIconRestore);
        }
    }

    /// <summary>Shows the icon in its own size again, whatever effect was running.</summary>
    public void StopEffects()
    {
        foreach (var sequence in _sequences)
            sequence.Kill();
        foreach (var icon in _scoreIcons)
            icon.OrNull()?.Destroy();
        _sequences.Clear();
        _scoreIcons.Clear();
        if (!iconRenderer.Exists())
            return;
        Tweens.Kill(iconRenderer.Transform);
        iconRenderer.Transform.LocalScale = _originalScale;
    }
}
