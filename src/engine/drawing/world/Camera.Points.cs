using System.Numerics;

namespace Tamsel.Engine;

// Converts between the world and the picture. Viewport points go from (0, 0) at the lower left to (1, 1). Screen points are
// counted in points of the window, or in pixels of the camera's target. Z is always the distance in front of the camera.
public sealed partial class Camera
{
    /// <summary>
    /// The field of view that keeps the sides of the picture from being cut off in a narrow window, which then shows more above and below.
    /// </summary>
    /// <param name="usual">The field of view in wider windows, in degrees.</param>
    /// <param name="narrowest">The width of a window, as a share of its height, below which the picture would be cut off.</param>
    public float FitWidth(float usual, float narrowest) =>
        2 * MathF.Atan(MathF.Tan(usual * Maths.ToRadians / 2) * MathF.Max(1, narrowest / Aspect)) * Maths.ToDegrees;

    /// <summary>Transforms from the world to the camera's own axes: x right, y up, z ahead.</summary>
    public Matrix4x4 View
    {
        get
        {
            var rotation = Quaternion.Conjugate(Transform.Rotation);
            var view = Matrix4x4.CreateFromQuaternion(rotation);
            view.Translation = Vector3.Transform(-Transform.Position, rotation);
            return view;
        }
    }

    /// <summary>Transforms from the camera's own axes to clip space. Depths go from -w to w.</summary>
    public Matrix4x4 Projection
    {
        get
        {
            float depth = MathF.Max(_far - _near, 1e-4f);
            if (_isOrthographic)
            {
                return new Matrix4x4
                {
                    M11 = 1 / (_orthographicSize * Aspect), M22 = 1 / _orthographicSize, M33 = 2 / depth, M43 = -(_far + _near) / depth, M44 = 1,
                };
            }
            float scale = 1 / MathF.Tan(_fieldOfView * Maths.ToRadians / 2);
            return new Matrix4x4 { M11 = scale / Aspect, M22 = scale, M33 = (_far + _near) / depth, M34 = 1, M43 = -2 * _far * _near / depth };
        }
    }

    public Matrix4x4 ViewProjection => View * Projection;

    public Frustum Frustum => new(ViewProjection);

    /// <summary>True if a part of a box may be in the picture.</summary>
    public bool Sees(Bounds bounds) => Frustum.Sees(bounds);

    /// <summary>The camera's part of the screen, in points of the window or in pixels of the target.</summary>
    private Area ScreenArea
    {
        get
        {
            var size = Target?.Size ?? Screen.Size;
            return new Area(Viewport.Min * size, Viewport.Max * size);
        }
    }

    public Vector3 WorldToViewport(Vector3 point)
    {
        var own = Vector3.Transform(point, View);
        var clip = Vector4.Transform(new Vector4(own, 1), Projection);
        float w = clip.W == 0 ? 1e-6f : clip.W;
        return new Vector3(clip.X / w / 2 + 0.5f, clip.Y / w / 2 + 0.5f, own.Z);
    }

    public Vector3 ViewportToWorld(Vector3 point)
    {
        var projection = Projection;
        float w = _isOrthographic ? 1 : point.Z;
        var own = new Vector3((point.X * 2 - 1) * w / projection.M11, (point.Y * 2 - 1) * w / projection.M22, point.Z);
        return Transform.Position + Vector3.Transform(own, Transform.Rotation);
    }

    public Vector3 ViewportToScreen(Vector3 point) => new(ScreenArea.At(new Vector2(point.X, point.Y)), point.Z);
    public Vector3 ScreenToViewport(Vector3 point) => new(ScreenArea.ShareOf(new Vector2(point.X, point.Y)), point.Z);
    public Vector3 WorldToScreen(Vector3 point) => ViewportToScreen(WorldToViewport(point));
    public Vector3 ScreenToWorld(Vector3 point) => ViewportToWorld(ScreenToViewport(point));

    /// <summary>The ray through a point of the picture. It starts at the near plane.</summary>
    public Ray ScreenToRay(Vector2 point) => ViewportToRay(ScreenArea.ShareOf(point));

    public Ray ViewportToRay(Vector2 point)
    {
        var near = ViewportToWorld(new Vector3(point, _near));
        return new Ray(near, _isOrthographic ? Transform.Forward : (near - Transform.Position).Normalized());
    }
}
