using System.Numerics;

namespace Tamsel.Engine;

// Draws the particles for a camera: one draw call for all of them, and one for their trails.
public sealed partial class ParticleEffect
{
    private static readonly Material _defaultMaterial = new("Tamsel/Particle");

    private ParticleSheet? _pictures, _trailBands;
    private float[] _depths = [];
    private int[] _order = [];

    internal override void Collect(DrawList list)
    {
        if (list.IsForShadows || _count == 0)
            return;
        // Vertices are relative to the middle of the effect. The draw list also sorts by the distance of that point.
        var middle = Bounds.Center;
        var place = new Instance(Matrix4x4.CreateTranslation(middle));
        if (_trails is not null)
        {
            var sheet = _trailBands ??= new ParticleSheet();
            DrawTrails(sheet, middle, list.Eye);
            list.Add(sheet.Finish(), sheet.Part, GetMaterial(1) ?? Material ?? _defaultMaterial, place, order: Order);
        }
        if (Mesh.Exists())
        {
            DrawMeshes(list);
            return;
        }
        var pictures = _pictures ??= new ParticleSheet();
        DrawPictures(pictures, middle, list.Eye, list.Ahead);
        list.Add(pictures.Finish(), pictures.Part, Material ?? _defaultMaterial, place, order: Order);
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
            var place = Matrix4x4.CreateScale(SizeOf(particle)) * Matrix4x4.CreateFromQuaternion(Rotations.Around(axis, particle.Turn));
            place.Translation = particle.Position;
            list.Add(Mesh!, this, new Instance(CarriesAlong ? place * Transform.LocalToWorld : place, ColorOf(particle)));
        }
    }

    private void DrawPictures(ParticleSheet sheet, Vector3 middle, Vector3 eye, Vector3 ahead)
    {
        Sort(eye, ahead);
        var right = MathF.Abs(ahead.Y) > 0.999f ? Vector3.UnitX : Vector3.Cross(Vector3.UnitY, ahead).Normalized();
        var up = Facing == ParticleFacing.Ground ? Vector3.UnitZ : Vector3.Cross(ahead, right);
        if (Facing == ParticleFacing.Ground)
            right = Vector3.UnitX;
        var towards = Facing == ParticleFacing.Ground ? Vector3.UnitY : -ahead;
        float scale = CarriesAlong ? Scale : 1;
        sheet.Begin();
        for (int i = 0; i < _count; i++)
        {
            ref readonly var particle = ref _particles[_order[i]];
            var place = ToWorld(particle.Position);
            var size = SizeOf(particle) * (scale / 2);
            uint color = ColorOf(particle).Packed;
            if (Facing == ParticleFacing.Flight)
            {
                var velocity = CarriesAlong ? Transform.DirectionToWorld(particle.Velocity) : particle.Velocity;
                float length = size.Y + velocity.Length() * FlightLength / 2;
                var along = velocity.Normalized();
                var side = Vector3.Cross(eye - place, along).Normalized();
                sheet.AddPicture(place - middle - along * (length - size.Y), side * size.X, along * length, towards, color);
                continue;
            }
            var (sine, cosine) = MathF.SinCos(particle.Turn * Maths.ToRadians);
            sheet.AddPicture(place - middle, (right * cosine + up * sine) * size.X, (up * cosine - right * sine) * size.Y, towards, color);
        }
    }

    /// <summary>Sorts the particles by distance, the furthest first.</summary>
    private void Sort(Vector3 eye, Vector3 ahead)
    {
        if (_order.Length < _count)
            (_order, _depths) = (new int[_particles.Length], new float[_particles.Length]);
        for (int i = 0; i < _count; i++)
        {
            _order[i] = i;
            _depths[i] = -Vector3.Dot(ToWorld(_particles[i].Position) - eye, ahead);
        }
        Array.Sort(_depths, _order, 0, _count);
    }

    private void DrawTrails(ParticleSheet sheet, Vector3 middle, Vector3 eye)
    {
        sheet.Begin();
        if (Trail is not { } trail)
            return;
        float scale = CarriesAlong ? Scale : 1;
        foreach (ref readonly var particle in Live)
        {
            if (particle.Trail < 0 || _trails!.Count(particle.Trail) is var count && count == 0)
                continue;
            float width = SizeOf(particle).X * trail.Width * scale / 2;
            var color = trail.TakesColor ? ColorOf(particle) : Color.White.WithAlpha(ColorOf(particle).A);
            var at = ToWorld(particle.Position);
            for (int i = 0; i <= count; i++)
            {
                var next = _trails[particle.Trail, Math.Min(i, count - 1)];
                float share = (float)i / count;
                var towards = eye - at;
                var along = i < count ? at - next : _trails[particle.Trail, Math.Max(0, count - 2)] - next;
                sheet.AddCut(at - middle, Vector3.Cross(towards, along).Normalized() * (width * (1 - share)), towards.Normalized(), share,
                    (trail.Colors.Evaluate(share) * color).Packed, i == 0);
                at = next;
            }
        }
    }
}
