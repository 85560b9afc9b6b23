using Server;

namespace Tamsel.Server;

/// <summary>Tells players how their digging has ended.</summary>
[ServerPart]
internal sealed class Digging(OwnFinds finds, Season season)
{
    /// <summary>Any other answer would tell the client that the player has dug something up.</summary>
    public static void Refuse(Player player, Thing spot) =>
        player.Send(XtCmd.WorldObjectActionCancel, new WorldObjectActionCancelMessage(spot.Id));

    /// <summary>The creature stops digging first. Then the spot disappears for this player.</summary>
    public void Finish(Player player, Thing spot)
    {
        season.Count(player, AchievementActionType.DigAction, key: spot.Id);
        player.Send(XtCmd.WorldObjectActionFinish, new WorldObjectActionFinishMessage(spot.Id, spot.Type, InteractableState.Active));
        player.Send(XtCmd.WorldObjectInfo, spot.Describe(finds.SecondsLeft(player.Uuid, spot.Id)));
    }
}
