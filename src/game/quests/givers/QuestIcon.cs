/// <summary>A picture over the player's creature, for example of what it carries for a quest.</summary>
public class QuestIcon : UI_ScreenSpaceTransform
{
    public KxImage iconImage;

    /// <summary>From the creature's position to the picture.</summary>
    public Vector3 localOffset;

    /// <summary>The canvas removes elements without a target in the same frame, so this can't wait for the start.</summary>
    protected override void MOnEnable()
    {
        (TargetTransform, WorldOffset) = (Avatar_Local.instance.OrNull()?.Transform, localOffset);
        base.MOnEnable();
    }

    /// <summary>Hidden together with the names, for example in photos and films.</summary>
    public override void UpdateVisibilityAndAlpha()
    {
        base.UpdateVisibilityAndAlpha();
        if (HideNamebarsCommand.Hidden)
            CanvasGroup.Alpha = DestAlpha = 0;
    }
}

/// <summary>Shows a picture over the player's creature, or removes it.</summary>
public sealed class QuestIconAddRemove : ActionTask
{
    public enum EIconActionType { Attach = 0, Remove = 1 }

    public EIconActionType iconActionType;
    public QuestIcon? questIconTemplate;
    [ChartDef("Image")] public string imageDefId = "-1";

    public override string Info => iconActionType == EIconActionType.Remove ? "Remove all quest icons"
        : questIconTemplate.OrNull() is { } template ? $"Add quest icon {template.Name}" : "Error: questIconTemplate is missing";

    protected override void OnExecute()
    {
        if (UI_ScreenSpaceTransformCanvas.instance.OrNull() is { } canvas)
        {
            foreach (var icon in canvas.SceneObject.GetAllInChildren<QuestIcon>())
                icon.SceneObject.Destroy();
            if (iconActionType == EIconActionType.Attach && questIconTemplate.OrNull() is { } template)
                Show(template.SceneObject.Copy(canvas.SceneObject, active: true).Get<QuestIcon>()!);
        }
        EndAction();
    }

    private void Show(QuestIcon icon)
    {
        icon.iconImage.Enabled = false;
        var picture = ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(imageDefId);
        CoreSharedUtils.SetIconUsingImageDefComponent(picture, icon.iconImage, CoreSharedUtils.EImageQuality.HQ, sprite =>
            icon.OrNull()?.iconImage.Enabled = sprite.Exists());
    }
}
