/// <summary>Covers the screen with black, for example while the player teleports.</summary>
public class CameraFader : BehaviourBase
{
    /// <summary>The cover is above the world and the HUD, but below important messages.</summary>
    private const int Order = 700;

    private static CameraFader? _current;
    [Authored] private AlphaGroup _cover;

    /// <summary>The fader. It is created when it is first needed.</summary>
    public static CameraFader Current => _current.Exists() ? _current : _current = Make();

    public float Alpha => _cover.Alpha;

    private static CameraFader Make()
    {
        var canvas = new SceneObject("CameraFader", null, rect: true) { Layer = Layers.Index("UI") };
        canvas.Add<Canvas>(it => it.Order = Order);
        canvas.Add<CanvasScaler>();
        var cover = new SceneObject("Cover", canvas, rect: true) { Layer = canvas.Layer };
        ((Rect)cover.Transform).Fill();
        cover.Add<Shape>(it => (it.Color, it.Radius) = (Color.Black, 0));
        var alpha = cover.Add<AlphaGroup>(it => it.Alpha = 0);
        cover.SetActive(false);
        canvas.KeepAcrossScenes();
        return canvas.Add<CameraFader>(it => it._cover = alpha);
    }

    public void FadeOut(float seconds) => Fade(1, seconds);
    public void FadeIn(float seconds) => Fade(0, seconds);

    private void Fade(float alpha, float seconds)
    {
        Tweens.Kill(_cover);
        _cover.SceneObject.SetActive(true);
        _cover.TweenAlpha(alpha, seconds).OnComplete(() => _cover.SceneObject.SetActive(alpha > 0));
    }
}
