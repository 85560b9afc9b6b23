namespace World_Challenge.Parlor_Game;

/// <summary>Spins small things on a table, and reads dice without marked sides: by the axis that points up.</summary>
public static class PlainDie
{
    /// <summary>Dice that move or turn faster are still rolling. In metres and radians per second.</summary>
    private const float RestSpeed = 0.1f, RestSpin = 0.5f;

    /// <summary>How straight an axis must point up, as a cosine.</summary>
    private const float Straight = 0.9f;

    /// <summary>In radians per second. Any push makes things as light as a die spin far too fast.</summary>
    private const float MostSpin = 22;

    /// <param name="impulse">In the axes of the body.</param>
    public static void Whirl(RigidBody body, Vector3 impulse)
    {
        body.KickSpin(impulse, Axes.Own);
        if (body.Spin.Length() > MostSpin)
            body.Spin = body.Spin.Normalized() * MostSpin;
    }

    public static bool Moves(RigidBody body) => body.Velocity.Length() > RestSpeed || body.Spin.Length() > RestSpin;

    /// <param name="sides">The numbers for the axes ahead, back, up, down, right and left.</param>
    /// <param name="isPatient">If false, dice that lean or roll are read by the axis that points up most.</param>
    /// <returns>0 if the die can't be read yet.</returns>
    public static int Read(RigidBody body, int[] sides, bool isPatient)
    {
        var die = body.Transform;
        if (isPatient && Moves(body))
            return 0;
        ReadOnlySpan<float> heights = [die.Forward.Y, -die.Forward.Y, die.Up.Y, -die.Up.Y, die.Right.Y, -die.Right.Y];
        int highest = 0;
        for (int i = 1; i < heights.Length; i++)
        {
            if (heights[i] > heights[highest])
                highest = i;
        }
        return isPatient && heights[highest] <= Straight ? 0 : sides[highest];
    }
}
