/*
 * Turns the live particles into geometry whenever Collect runs for a draw list. Trails go first,
 * then either one mesh instance per particle or flat pictures of four corners each. Trails and
 * pictures are written into the list's shared sheet relative to the middle of the bounds, while
 * mesh instances carry their full world placement. With CarriesAlong, particle positions are in
 * the effect's own space and each path converts them, but stored trail points are already in world
 * space.
 */
using System.Numerics;

namespace Tamsel.Engine;

// Draws the particles for a camera: one draw call for all of them, and one for their trails.
public sealed partial class ParticleEffect
{
    /// <summary>Up to this distance from the camera, trails have all their points.</summary>
    private const float FineTrails = 12;

    private static readonly Material _defaultMaterial = new("Tamsel/Particle");

    internal override void Collect(DrawList list)
    {
        if (list.IsForShadows || _count == 0)
            return;
        // Vertices are relative to the middle of the effect. The draw list also sorts by the distance of that point.
        var middle = Bounds.Center;
        var place = new Instance(Matrix4x4.CreateTranslation(middle));
        var sheet = list.Particles;
        // PartFrom(first) covers what is added after this count was read, so it is read again
        // between the trails and the pictures.
        int first = sheet.Count;
        if (_trails is not null)
        {
            DrawTrails(sheet, middle, list.Eye, list.Ahead);
            list.Add(sheet.Mesh, sheet.PartFrom(first), GetMaterial(1) ?? Material ?? _defaultMaterial, place, order: Order);
        }
        if (Mesh.Exists())
        {
            DrawMeshes(list);
            return;
        }
        first = sheet.Count;
        DrawPictures(sheet.Add(_count), middle, list.Eye, list.Ahead);
        list.Add(sheet.Mesh, sheet.PartFrom(first), Material ?? _defaultMaterial, place, order: Order);
    }

    private Color ColorOf(in Particle particle) =>
        ColorOverLife is null ? particle.Color : particle.Color * ColorOverLife.Evaluate(particle.Share);

    private Vector3 SizeOf(in Particle particle) =>
        SizeOverLife is null ? particle.Size : particle.Size * SizeOverLife.Evaluate(particle.Share);

    private void DrawMeshes(DrawList list)
    {
        foreach (ref readonly var particle in Live)
        {
            // Each particle turns about its own random axis.
            var axis = new Vector3(MathF.Sin(particle.Seed * 7), MathF.Cos(particle.Seed * 5), MathF.Sin(particle.Seed * 3));
            // Row vectors meet the left matrix first, so the mesh is scaled along its own axes
            // before it turns.
            var place = Matrix4x4.CreateScale(SizeOf(particle)) * Matrix4x4.CreateFromQuaternion(Rotations.Around(axis, particle.Turn));
            place.Translation = particle.Position;
            list.Add(Mesh!, this, new Instance(CarriesAlong ? place * Transform.LocalToWorld : place, ColorOf(particle)));
        }
    }

    /// <param name="corners">The four corners for each particle.</param>
    private void DrawPictures(Span<SurfaceVertex> corners, Vector3 middle, Vector3 eye, Vector3 ahead)
    {
        bool isCarried = CarriesAlong;
        var toWorld = isCarried ? Transform.LocalToWorld : Matrix4x4.Identity;
        var turn = isCarried ? Transform.Rotation : Quaternion.Identity;
        // Within about 2.6 degrees of straight up or down, the cross product with the vertical is
        // too short for a steady direction.
        var right = MathF.Abs(ahead.Y) > 0.999f ? Vector3.UnitX : Vector3.Cross(Vector3.UnitY, ahead).Normalized();
        var (up, towards) = (Vector3.Cross(ahead, right), -ahead);
        if (Facing == ParticleFacing.Ground)
            (right, up, towards) = (Vector3.UnitX, Vector3.UnitZ, Vector3.UnitY);
        uint normal = SurfaceVertex.Pack(towards);
        // Halved because the corners lie on both sides of the middle. Particles that aren't
        // carried already got the effect's scale in Add.
        float scale = (isCarried ? Scale : 1) / 2;
        // With the transpose, the dot product of this direction and an unconverted position
        // differs from the world depth only by a constant, so the order stays the same.
        var ranks = DistanceOrder.Rank(Live, Vector3.TransformNormal(ahead, Matrix4x4.Transpose(toWorld)));
        for (int i = 0; i < ranks.Length; i++)
        {
            ref readonly var particle = ref _particles[i];
            var place = isCarried ? Vector3.Transform(particle.Position, toWorld) : particle.Position;
            var size = SizeOf(particle) * scale;
            var (x, y) = (right * size.X, up * size.Y);
            if (Facing == ParticleFacing.Flight)
            {
                var velocity = isCarried ? Vector3.Transform(particle.Velocity, turn) : particle.Velocity;
                float speed = velocity.Length();
                var along = speed > 1e-5f ? velocity / speed : Vector3.Zero;
                // Stretches the picture backwards only. At speed 10 and FlightLength 0.1, tail is
                // 0.5: the middle moves back by 0.5 and the half height grows by 0.5, so the front
                // edge stays in place.
                float tail = speed * FlightLength / 2;
                x = Vector3.Cross(eye - place, along).Normalized() * size.X;
                y = along * (size.Y + tail);
                place -= along * tail;
            }
            else if (particle.Turn != 0)
            {
                var (sine, cosine) = MathF.SinCos(particle.Turn * Maths.ToRadians);
                x = (right * cosine + up * sine) * size.X;
                y = (up * cosine - right * sine) * size.Y;
            }
            // Rank 0 is the furthest, so nearer particles come later in the sheet. Rank 3 fills
            // corners 12 to 15, and _particles keeps its own order.
            ParticleSheet.Set(corners.Slice(ranks[i] * 4, 4), place - middle, x, y, normal, ColorOf(particle).Packed);
        }
    }

    private void DrawTrails(ParticleSheet sheet, Vector3 middle, Vector3 eye, Vector3 ahead)
    {
        if (Trail is not { } trail)
            return;
        uint normal = SurfaceVertex.Pack(-ahead);
        float scale = CarriesAlong ? Scale : 1;
        // Further away, fewer points look the same.
        float distance = VisualWorld.DistanceTo(this, eye);
        int step = distance < FineTrails ? 1 : distance < FineTrails * 2 ? 2 : 4;
        foreach (ref readonly var particle in Live)
        {
            // A trail without stored points must be skipped, because share divides by count.
            if (particle.Trail < 0 || _trails!.Count(particle.Trail) is var count && count == 0)
                continue;
            float width = SizeOf(particle).X * trail.Width * scale / 2;
            var color = trail.TakesColor ? ColorOf(particle) : Color.White.WithAlpha(ColorOf(particle).A);
            var (left, right, lastShade, lastShare) = (Vector3.Zero, Vector3.Zero, 0u, 0f);
            // Point 0 is the particle itself and point i is stored point i - 1, so there are at
            // most count squares.
            for (int i = 0; i <= count; i++)
            {
                // Both ends stay at any step, so a thinned trail keeps its full length.
                if (i > 0 && i < count && !_trails.IsKept(particle.Trail, i - 1, step))
                    continue;
                var at = i == 0 ? ToWorld(particle.Position) : _trails[particle.Trail, i - 1];
                var along = i < count ? at - _trails[particle.Trail, i] : _trails[particle.Trail, Math.Max(0, count - 2)] - at;
                float share = (float)i / count;
                uint shade = (trail.Colors.Evaluate(share) * color).Packed;
                // Tapers to nothing: with a count of 4, point 1 has three quarters of the width
                // and point 4 none.
                var side = Vector3.Cross(eye - at, along).Normalized() * (width * (1 - share));
                at -= middle;
                if (i > 0)
                {
                    // A square from the last point to this one.
                    var corners = sheet.Add(1);
                    ParticleSheet.Set(out corners[3], at - side, normal, new Vector2(share, 0), shade);
                    ParticleSheet.Set(out corners[2], at + side, normal, new Vector2(share, 1), shade);
                    // Reuses the edge of the last kept point, so squares join without gaps even
                    // where points were skipped.
                    ParticleSheet.Set(out corners[1], right, normal, new Vector2(lastShare, 1), lastShade);
                    ParticleSheet.Set(out corners[0], left, normal, new Vector2(lastShare, 0), lastShade);
                }
                (left, right, lastShade, lastShare) = (at - side, at + side, shade, share);
            }
        }
    }
}
