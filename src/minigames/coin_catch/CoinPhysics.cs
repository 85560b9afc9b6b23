/// <summary>Lets coins fall, and keeps them from going through each other and through the umbrella.</summary>
internal static class CoinPhysics
{
    /// <summary>Short steps, so that no coin is past the umbrella before it has touched it.</summary>
    private const int StepsPerStep = 5;

    /// <summary>
    /// Without an umbrella, gravity and drag balance at 900 / 3.6 = 250 units per second, so
    /// falling coins approach that speed.
    /// </summary>
    private const float Gravity = 900, Drag = 3.6f, Bounce = 0.25f, Friction = 0.985f;

    /// <summary>Coins in the umbrella are carried along.</summary>
    private const float Carry = 9;

    /// <summary>One step of the game.</summary>
    internal static void Step(List<CatchTargetController> coins, CoinCatcher catcher)
    {
        const float Seconds = 1f / 60 / StepsPerStep;
        for (int step = 0; step < StepsPerStep; step++)
        {
            // The shares are 1/5, 1/4, 1/3, 1/2 and 1 of what is left, so the shell moves by equal
            // fifths and arrives in the last step.
            catcher.Follow(1f / (StepsPerStep - step));
            foreach (var coin in coins)
            {
                // Inside the umbrella, the speed is drawn towards that of the umbrella at this
                // place instead of towards zero.
                var held = catcher.Holds(coin.Place) ? (catcher.SpeedAt(coin.Place) - coin.Speed) * Carry : -coin.Speed * Drag;
                coin.Speed += (new Vector2(0, -Gravity) + held) * Seconds;
                coin.Place += coin.Speed * Seconds;
            }
            for (int i = 0; i < coins.Count; i++)
            {
                for (int j = i + 1; j < coins.Count; j++)
                    PushApart(coins[i], coins[j]);
                // The edges come after all pairs of this coin, so the umbrella has the last word
                // on its place. No edge joins the last corner to the first, which leaves the rim
                // open.
                for (int edge = 1; edge < catcher.shell.Count; edge++)
                    PushOff(coins[i], catcher.Corner(edge - 1), catcher.Corner(edge), catcher.SpeedAt(coins[i].Place));
            }
        }
    }

    private static void PushApart(CatchTargetController one, CatchTargetController other)
    {
        var way = one.Place - other.Place;
        float distance = way.Length(), overlap = one.radius + other.radius - distance;
        // Two coins at the same place have no direction between them, and the division below would
        // give NaN.
        if (overlap <= 0 || distance <= 0)
            return;
        var normal = way / distance;
        (one.Place, other.Place) = (one.Place + normal * overlap / 2, other.Place - normal * overlap / 2);
        float approach = Vector2.Dot(one.Speed - other.Speed, normal);
        if (approach >= 0)
            return;
        // Both coins take half of the change. At an approach of -100, each speed changes by 62.5,
        // and they part at 25.
        var push = normal * approach * (1 + Bounce) / 2;
        (one.Speed, other.Speed) = (one.Speed - push, other.Speed + push);
    }

    private static void PushOff(CatchTargetController coin, Vector2 from, Vector2 to, Vector2 speed)
    {
        var edge = to - from;
        // The clamp keeps the point between the two corners, so beyond an end the coin bounces off
        // the corner itself.
        var nearest = from + edge * Maths.Clamp01(Vector2.Dot(coin.Place - from, edge) / edge.LengthSquared());
        var way = coin.Place - nearest;
        float distance = way.Length();
        if (distance >= coin.radius || distance <= 0)
            return;
        var normal = way / distance;
        // Coins don't move the shell, so the coin goes the whole way back, to the side on which
        // its middle is.
        coin.Place = nearest + normal * coin.radius;
        var relative = coin.Speed - speed;
        float approach = Vector2.Dot(relative, normal);
        if (approach < 0)
            relative = (relative - normal * approach * (1 + Bounce)) * Friction;
        coin.Speed = speed + relative;
    }
}
