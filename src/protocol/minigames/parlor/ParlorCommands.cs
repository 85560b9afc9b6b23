/// <summary>The names of what a player and the server say to each other at the tables of the parlor.</summary>
public static class ParlorCommands
{
    // What players ask for. The server answers to LoadGame under the same name.
    public const string LoadGame = "loadGame", PlaceWager = "placeWager", DoubleUp = "doubleUp", LeaveGame = "leaveGame", GameCommand = "gameCommand";

    // Moves in the games. They travel as game commands.
    public const string RequestDeal = "requestDeal", RequestRoll = "requestRoll", PlayerPlay = "playerPlay", DrawTile = "drawTile",
        RequestCompare = "requestCompare", RequestTieRoll = "requestTieRoll";

    // The server's answers.
    public const string WagerAccepted = "wagerAccepted", DoubleUpResults = "doubleUpResults", MultiplierResults = "multiplierResults",
        GameResponse = "gameResponse";

    // What the server tells a game. These travel as game responses.
    public const string TieResponse = "tieResponse", DealCardsResponse = "dealCardsResponse", CompareResults = "compareResults",
        DealerResponse = "dealerResponse", DrawResponse = "drawResponse", OpponentSelection = "opponentSelection", PlayerResponse = "playerResponse",
        RollResults = "rollResults";
}
