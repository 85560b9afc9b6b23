/*
 * Passes the camera's picture on to its target, and during a crossfade draws it with a material
 * that OnStart has bound to CameraSystem's render texture and whose alpha follows the transition's
 * curve.
 */
namespace Ardmoth;

/// <summary>Belongs on a camera. Draws the picture of the next camera over that of this one, for crossfades.</summary>
public class CrossfadePostProcess : BehaviourBase, ICameraEffect
{
    private static readonly int _alpha = Names.Id("_Alpha");

    private Material? _material;

    protected override void OnStart()
    {
        if (CameraSystem.Instance.OrNull() is not { } system)
        {
            Log.Error($"{this} could not find a CameraMasterControl in the scene!", this);
            Enabled = false;
            return;
        }
        _material = new Material("Hidden/CrossfadeCamera");
        _material.SetTexture("_CrossfadeTexture", system.CameraRenderTexture);
    }

    protected override void OnDestroy() => _material.OrNull()?.DestroyNow();

    public void Change(RenderTarget from, RenderTarget into)
    {
        // Without a material, a system or a running crossfade, the picture is still copied, since
        // the target would otherwise get nothing.
        if (!_material.Exists() || CameraSystem.Instance.OrNull() is not { IsCrossfading: true } system)
        {
            Draw.Picture(from, into);
            return;
        }
        _material.SetFloat(_alpha, system.CurrentInterpolationCurveSample);
        Draw.Picture(from, into, _material);
    }
}
