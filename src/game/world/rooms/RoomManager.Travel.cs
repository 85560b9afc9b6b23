// Travelling to other levels, through gates and over the map.
public partial class RoomManager
{
    /// <summary>Whether the player is being asked if they want to leave the level.</summary>
    private bool _isAskingToLeave;

    /// <param name="inCheckAlreadyInLevel">Does nothing if the player is already in that level.</param>
    /// <param name="inWorldMapInfo">The place to arrive at.</param>
    public void TeleportToLevel(string inDefID, bool inFromWorldMap, bool inCheckAlreadyInLevel, LevelDefComponent.WorldMapInfo? inWorldMapInfo) =>
        Travel(inDefID, inFromWorldMap, inCheckAlreadyInLevel, inWorldMapInfo).FireAndForget();

    private async Task Travel(string levelDefId, bool fromWorldMap, bool notWithinLevel, LevelDefComponent.WorldMapInfo? place)
    {
        bool isHere = levelDefId == CurrentLevelDefID;
        if (isHere && fromWorldMap
            && place is { worldBlipType: EBlipType.HarvestPoint or EBlipType.CasualGame or EBlipType.Portal or EBlipType.BlackMarket })
        {
            CoreWindowManager.CloseWindow<UI_Window_QuickTravel>();
            if (Avatar_Local.instance.OrNull() is { } traveller)
                traveller.StartRoutine(traveller.TeleportToWorldLocation(place.uniqueMapId));
            return;
        }
        if (isHere && notWithinLevel || FindLevel(levelDefId) is not { IsAvailable: true })
        {
            StayHere();
            return;
        }
        PreviousLevelDef = null;
        if (!isHere && !await ConfirmLeaveLevel())
        {
            StayHere();
            return;
        }
        worldMapInfo = place;
        if (place is not null && Avatar_Local.instance.OrNull() is { } leaving)
        {
            CoreWindowManager.CloseWindow<UI_Window_QuickTravel>();
            leaving.StartRoutine(leaving.TransitionDeparture(true, true, "teleport"));
            await Pause.Until(() => leaving.OrNull() is not { IsTransitionDeparting: true });
        }
        LoadLevel(levelDefId);
        await Pause.Until(() => IsLevelFinishedLoading && Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built });
        if (fromWorldMap && Avatar_Local.instance.OrNull() is { } arriving)
            arriving.StartRoutine(arriving.TransitionArrival(true, false, "teleport"));
    }

    /// <summary>Lets the creature move again after a journey that does not take place. The gate had stopped it.</summary>
    private static void StayHere() => Avatar_Local.instance.OrNull()?.MoverState = ActorMoverState.MoveInWorld;

    /// <summary>Says that the current quest begins anew if the player leaves, with a space at the end. Empty if nothing would be lost.</summary>
    public static string LossOnLeaving =>
        QuestManager.WouldLoseProgress() ? LocalizationChartData.GetString(LocalizationDefDefines.LEAVE_LOSS) + " " : "";

    /// <summary>
    /// Asks players in the wide lands whether they want to leave, and says what they would lose. True if they may go. While the question is open,
    /// further journeys are refused: their questions would still be there when the player has arrived.
    /// </summary>
    public static async Task<bool> ConfirmLeaveLevel()
    {
        var rooms = instance.OrFail();
        if (rooms.CurrentLevelDef is not { levelType: ELevelType.SOCIAL_EXPANSE } level)
            return true;
        if (rooms._isAskingToLeave)
            return false;
        rooms._isAskingToLeave = true;
        UI_Window_YesNoPopup? question = null;
        bool? answer = null;
        CoreWindowManager.QueueWindow<UI_Window_YesNoPopup>(CoreWindowManager.QueuePriority.Medium, popup =>
        {
            question = popup;
            popup.Setup(Text(LocalizationDefDefines.LEAVE_TITLE), LossOnLeaving + Text(LocalizationDefDefines.LEAVE_QUESTION),
                Text(LocalizationDefDefines.UI_YES), Text(LocalizationDefDefines.UI_NO), yes => answer = yes, prefersNo: LossOnLeaving.Length > 0);
        }, failed: () => answer = false);
        await Pause.Until(() =>
        {
            // Something else, such as the quest of their party, has taken the player away meanwhile.
            if (rooms.CurrentLevelDef != level)
                question.OrNull()?.Close();
            return answer is not null || !rooms.Exists();
        });
        rooms._isAskingToLeave = false;
        return answer == true;

        static string Text(string id) => LocalizationChartData.GetString(id);
    }
}
