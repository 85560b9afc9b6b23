namespace World_Challenge.Parlor_Game;

/// <summary>Reads dice without marked sides: by the axis that points up.</summary>
public static class PlainDie
{
    /// <summary>Dice that move faster are still rolling. In metres per second.</summary>
    private const float RestSpeed = 0.1f;

    /// <summary>How straight an axis must point up, as a cosine.</summary>
    private const float Straight = 0.9f;

    public static bool Moves(RigidBody body) => body.Velocity.Length() > RestSpeed;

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
