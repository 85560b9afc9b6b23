namespace Kx.Debug;

/// <summary>Debug buttons that open windows and ask the server for things, for methods that need more than a developer can type.</summary>
internal static class DebugShortcuts
{
    private const string Shop = "Shop", Party = "GroupTeamParties", Chat = "UI/Windows/Chat", Voice = "UI/Windows/VoiceChat";
    private const string Sketches = "UI/Windows/Inspirations";

    [DebugButton("Open Black Market Shop", Shop, true, true)] private static void BlackMarket() => UI_Window_Shop_BlackMarket.OpenWindow(null);
    [DebugButton("Open Clothing Shop", Shop, true, true)] private static void Clothing() => UI_Window_Shop_Clothing.OpenWindow(null);
    [DebugButton("Open Dye Shop", Shop, true, true)] private static void Dyes() => UI_Window_Shop_Dye.OpenWindow(null);
    [DebugButton("Open Furniture Shop", Shop, true, true)] private static void Furniture() => UI_Window_Shop_Furniture.OpenWindow(null);
    [DebugButton("Open Uncrafting Shop", Shop, true, true)] private static void Uncrafting() => UI_Window_Shop_Uncrafting.OpenWindow();

    [DebugButton("[Group Creator] Create Group", Party, true)] private static void CreateGroup(string quest) => GroupTeamManager.CreateGroup(quest);
    [DebugButton("[Other Players] Join Group", Party, true)] private static void JoinGroup(string host) => GroupTeamManager.GroupTeamJoin(host);
    [DebugButton("[Any Player In Group] Leave Group", Party, true)] private static void LeaveGroup() => GroupTeamManager.GroupTeamLeave();

    [DebugButton("[Group Creator] Group Quest (start quest with current party)", Party, true)]
    private static void StartGroupQuest() => GroupTeamManager.GroupQuest();

    [DebugButton("Open", Chat, true)] private static void OpenChat() => UI_Window_Chat.OpenWindow();
    [DebugButton("Close", Chat, true)] private static void CloseChat() => UI_Window_Chat.CloseWindow();
    [DebugButton("Open", Voice, true)] private static void OpenVoice() => UI_Window_VoiceChat.OpenWindow();
    [DebugButton("Close", Voice, true)] private static void CloseVoice() => UI_Window_VoiceChat.CloseWindow();
    [DebugButton("Open", Sketches, true)] private static void OpenSketches() => UI_Window_Inspirations.OpenWindow();
    [DebugButton("Close", Sketches, true)] private static void CloseSketches() => UI_Window_Inspirations.CloseWindow();

    [DebugButton("RoomJoinPrevious", "Minigame", true)] private static void JoinPreviousRoom() => RoomXtHandler.RequestJoinPreviousRoom();
    [DebugButton("Open Accessory Viewer", "QA", true, true)] private static void OpenViewer() => UI_Window_AvatarAccessoryViewer.OpenWindow();

    [DebugField("Occlusion", "Quality", false, true)]
    private static bool Occlusion { get => CorePlatformManager.ToggleOcclusion; set => CorePlatformManager.ToggleOcclusion = value; }

    [DebugField("Bloom", "Quality", false, true)]
    private static bool Bloom { get => CorePlatformManager.ToggleBloom; set => CorePlatformManager.ToggleBloom = value; }

    [DebugField("Shadows", "Quality", false, true)]
    private static bool Shadows { get => CorePlatformManager.ToggleShadows; set => CorePlatformManager.ToggleShadows = value; }

    [DebugField("AA", "Quality", false, true)]
    private static bool SmoothEdges { get => CorePlatformManager.ToggleAA; set => CorePlatformManager.ToggleAA = value; }

    [DebugField("Show Actor Bubbles", "UI", false, true)]
    private static bool ActorBubbles { get => UI_ActorBubble.actorBubblesEnabled; set => UI_ActorBubble.actorBubblesEnabled = value; }
}
