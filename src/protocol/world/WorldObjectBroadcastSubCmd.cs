/// <summary>The kinds of <see cref="WorldObjectBroadcastMessage"/>.</summary>
public static class WorldObjectBroadcastSubCmd
{
    public static class OverheadBubble
    {
        /// <summary>Shows an invitation to join a group over a player's creature.</summary>
        public const string GroupTeamJoin = "obgtj";

        /// <summary>Removes the invitation.</summary>
        public const string GroupTeamJoinCancel = "obgtjc";
    }
}
