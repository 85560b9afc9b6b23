using System.Numerics;

namespace Tamsel.Engine;

/// <summary>An object under a point of the window.</summary>
/// <param name="Point">The point that was hit, in world space.</param>
/// <param name="Distance">The distance from the camera's near plane.</param>
/// <param name="Camera">The camera that shows the object; null for canvases on the screen.</param>
public readonly record struct PointerHit(SceneObject Object, Vector3 Point, float Distance, Camera? Camera);
