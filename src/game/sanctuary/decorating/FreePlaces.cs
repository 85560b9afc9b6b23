/// <summary>Finds places for new furniture that stands where something else is already.</summary>
internal static class FreePlaces
{
    /// <summary>The smallest and the largest part of the way to a free place that furniture in the garden is moved at once.</summary>
    private const float LeastStep = 0.02f, LargestStep = 0.05f;

    /// <summary>Moves a piece aside until it touches nothing. Begins on the side of the eye, where the player sees it.</summary>
    /// <returns>False if there is no free place near it.</returns>
    internal static bool FindOnFloor(SanctuaryObjectBase it, Vector3 eye)
    {
        const float step = 0.8f;
        const int rings = 5, directions = 12;
        var middle = it.Transform.Position;
        var toEye = eye - middle;
        float front = MathF.Atan2(toEye.X, toEye.Z);
        for (int ring = 0; ring <= rings; ring++)
        {
            for (int i = 0; i < (ring == 0 ? 1 : directions); i++)
            {
                var (x, z) = MathF.SinCos(front + i * MathF.Tau / directions);
                it.MovePosition(middle + new Vector3(x, 0, z) * (ring * step));
                if (!it.HasFreePlace())
                    continue;
                it.AssumeGoodPlace();
                return true;
            }
        }
        return false;
    }

    /// <summary>Hangs a picture on the wall that one sees from the middle of a room, beside what hangs there already.</summary>
    /// <returns>False if there is no free place.</returns>
    internal static bool FindOnWall(SanctuaryObjectBase it, Vector3 middle, Vector3 ahead)
    {
        const float step = 0.5f;
        const int steps = 20;
        var side = Vector3.Cross(Vector3.UnitY, ahead).Normalized();
        for (int i = 0; i < steps; i++)
        {
            // Each place needs its own look at the wall: there may be a doorway in the middle.
            var from = middle + side * (step * (i % 2 == 0 ? i / 2 : -(i + 1) / 2));
            if (FurnitureFinder.FindWall(from, ahead, out var wall).OrNull() is not { } surface)
                continue;
            it.MoveRotation(FurnitureMover.RotationOn(it, wall.Normal));
            it.MovePosition(wall.Point);
            if (!it.HasFreePlace())
                continue;
            it.SetSanctuarySurface(surface);
            it.AssumeGoodPlace();
            return true;
        }
        return false;
    }

    /// <summary>Whether a new piece can stay where it appears in the garden. Small ones need free ground: they also fit inside tables.</summary>
    internal static bool CanAppear(SanctuaryObjectBase it) => it.data.canStack ? it.HasFreePlace() : it.DoesFit(out _);

    /// <summary>Moves a piece towards a place where nothing is in the way until it fits.</summary>
    /// <returns>Whether it fits now.</returns>
    internal static bool FindOnTheWay(SanctuaryObjectBase it, Vector3 target)
    {
        var position = it.Transform.Position;
        float step = Math.Clamp(Clock.DeltaTime * 2, LeastStep, LargestStep);
        for (float share = step; share + step < 1; share += step)
        {
            position = Vector3.Lerp(position, target, share);
            it.MovePosition(position);
            if (CanAppear(it))
                return true;
        }
        return false;
    }
}
