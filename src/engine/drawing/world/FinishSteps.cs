namespace Tamsel.Engine;

/// <summary>Base of the steps of a <see cref="PictureFinish"/>.</summary>
[Authored]
public abstract class FinishStep
{
    public bool IsOn = true;
}

/// <summary>Lets bright parts of the picture glow. Everything brighter than the threshold counts.</summary>
[Authored]
public sealed class BloomStep : FinishStep
{
    public float Intensity = 1, Threshold = 0.8f;
}

/// <summary>Changes the mood of the picture by its colours.</summary>
[Authored]
public sealed class GradingStep : FinishStep
{
    public Color Tint = Color.White;
    public float Saturation = 1, Contrast = 1;
}

/// <summary>Blurs everything that is much nearer or further away than the target.</summary>
[Authored]
public sealed class FocusStep : FinishStep
{
    public Transform? Target;

    /// <summary>Up to this distance in front of and behind the target, everything is sharp.</summary>
    public float Range = 12;
}
