namespace Tamsel.Engine;

/// <summary>What a clip can change apart from joints.</summary>
public enum ValueKind
{
    /// <summary>The field of view of a camera, in degrees.</summary>
    FieldOfView,

    /// <summary>The opacity of a group, a graphic or a sprite.</summary>
    Alpha,
    Color,

    /// <summary>How much of a picture is filled.</summary>
    Fill,
    Sprite,

    /// <summary>Values above 0.5 switch the object on, others switch it off.</summary>
    Active,
}

[Authored]
public sealed class ValueKey
{
    public float Time;
    public float Value;
    public Color Color = Color.White;
    public Sprite? Sprite;
}

/// <summary>A value of an object that a clip changes over time.</summary>
[Authored]
public sealed class ValueTrack
{
    /// <summary>The path of the object below the animated one. Empty for the animated one itself.</summary>
    public string Path = "";
    public ValueKind Kind;

    /// <summary>In the order of their times. Numbers and colours change evenly from key to key, the others at each key.</summary>
    public List<ValueKey> Keys = [];
}

/// <summary>Sets the values of clips on objects.</summary>
internal static class ClipValues
{
    internal static void Apply(SceneObject on, AnimationClip clip, float time)
    {
        foreach (var track in clip.Values)
        {
            if (track.Keys.Count > 0 && (track.Path.Length == 0 ? on : on.Find(track.Path)) is { IsDead: false } target)
                Apply(target, track, time);
        }
    }

    private static void Apply(SceneObject on, ValueTrack track, float time)
    {
        int at = 0;
        while (at + 1 < track.Keys.Count && track.Keys[at + 1].Time <= time)
            at++;
        var from = track.Keys[at];
        var to = track.Keys[Math.Min(at + 1, track.Keys.Count - 1)];
        float share = to.Time > from.Time ? Maths.Clamp01((time - from.Time) / (to.Time - from.Time)) : 0;
        float value = Maths.Lerp(from.Value, to.Value, share);
        switch (track.Kind)
        {
            case ValueKind.FieldOfView: SetFieldOfView(on, value); break;
            case ValueKind.Alpha: SetAlpha(on, value); break;
            case ValueKind.Color: SetColor(on, Color.Lerp(from.Color, to.Color, share)); break;
            case ValueKind.Fill: on.Get<Picture>().OrNull()?.FillAmount = value; break;
            case ValueKind.Sprite: SetSprite(on, from.Sprite); break;
            case ValueKind.Active: on.SetActive(from.Value > 0.5f); break;
        }
    }

    private static void SetFieldOfView(SceneObject on, float value)
    {
        if (on.Get<VirtualCamera>().OrNull() is { } shot)
            shot.FieldOfView = value;
        else
            on.Get<Camera>().OrNull()?.FieldOfView = value;
    }

    private static void SetAlpha(SceneObject on, float value)
    {
        if (on.Get<AlphaGroup>().OrNull() is { } group)
            group.Alpha = value;
        else if (on.Get<Graphic>().OrNull() is { } graphic)
            graphic.Color = graphic.Color.WithAlpha(value);
        else if (on.Get<SpriteVisual>().OrNull() is { } sprite)
            sprite.Color = sprite.Color.WithAlpha(value);
    }

    private static void SetColor(SceneObject on, Color value)
    {
        if (on.Get<Graphic>().OrNull() is { } graphic)
            graphic.Color = value;
        else
            on.Get<SpriteVisual>().OrNull()?.Color = value;
    }

    private static void SetSprite(SceneObject on, Sprite? value)
    {
        if (on.Get<Picture>().OrNull() is { } picture)
            picture.Sprite = value;
        else
            on.Get<SpriteVisual>().OrNull()?.Sprite = value;
    }
}
