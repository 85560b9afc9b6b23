/// <summary>Creates a panel in the world that shows the picture of a definition.</summary>
public class SpawnTexture : ManagedBehaviour
{
    [ChartDef("Image")] public string imageDefId = "";
    [Authored] private string _resourcePath = "ui/world/UITexture";
    [Authored] private Vector2 _textureSize = new(256, 512);
    [Authored] private Vector3 _offset = new(0, 1, 0);
    [Authored] private Vector3 _localScale = Vector3.One;

    protected override void MStart()
    {
        base.MStart();
        var template = Assets.Load<SceneObject>(_resourcePath);
        if (!template.Exists())
        {
            Dbg.LogError("********* Trying to spawn null object!");
            return;
        }
        var panel = template.Copy(SceneObject);
        // The height grows with the vertical scale. With the default offset, a scale of 1 puts the
        // panel at 1 + 0 = 1, and a scale of 3 at 1 + 2 = 3.
        panel.Transform.SetLocal(_offset + new Vector3(0, _localScale.Y - 1, 0), Quaternion.Identity, _localScale);
        // Inactive children are searched too. A panel without an image stays in the scene, but
        // gets neither size nor picture.
        if (panel.GetInChildren<KxImage>(inactive: true) is not { } image)
            return;
        image.Rect.SizeOffset = _textureSize;
        CoreSharedUtils.SetIconUsingImageDefComponent(ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(imageDefId), image,
            CoreSharedUtils.EImageQuality.HQ);
    }
}
