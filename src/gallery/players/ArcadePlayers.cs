/// <summary>Keeps its paw moving where the ball comes, or doesn't move it.</summary>
public class PongPongPlayer : QuickGamePlayer
{
    public override string Name => "PongPong";

    public override void Play(QuickGamesBase game, bool wins)
    {
        var rug = (PongPongController)game;
        var paw = rug.playerPaddle.Place;
        bool isComing = rug.ball.Velocity.X < 0;
        // A losing player leaves the paw in the upper corner.
        float way = wins ? (isComing ? rug.ball.Place.AnchoredPosition.Y + 50 : 0) - paw.AnchoredPosition.Y : 1000;
        Hold(way > 16 ? [Key.UpArrow] : way < -16 ? [Key.DownArrow] : []);
    }
}

/// <summary>Flaps whenever the gull is a little below the next gap, or only once.</summary>
public class FlappyPlayer : QuickGamePlayer
{
    private const float Below = 70;

    public override string Name => nameof(Flappy);

    public override void Play(QuickGamesBase game, bool wins)
    {
        var flight = (Flappy)game;
        float height = flight.player.Place.AnchoredPosition.Y;
        float wanted = flight.Next.OrNull()?.AnchoredPosition.Y ?? 0;
        TapIf(Key.Space, !flight.HasFlapped || wins && height < wanted - Below);
    }
}

/// <summary>Brings the beak below the lowest coconut, or waits in the corner.</summary>
public class EggProtectorPlayer : QuickGamePlayer
{
    public override string Name => nameof(EggProtector);

    public override void Play(QuickGamesBase game, bool wins)
    {
        var rock = (EggProtector)game;
        float middle = rock.player.AnchoredPosition.X + rock.player.Width / 2;
        var next = rock.enemies.FirstOrDefault(coconut => coconut.AnchoredPosition.Y > rock.player.AnchoredPosition.Y).OrNull();
        float way = !wins ? -1000 : !next.Exists() ? 0 : next.AnchoredPosition.X + next.Width / 2 - middle;
        Hold(way > 20 ? [Key.RightArrow] : way < -20 ? [Key.LeftArrow] : []);
    }
}
