/// <summary>The numbers of the game's actions. The authored control setup says which keys trigger them.</summary>
public static class InputMapConsts
{
    /// <summary>
    /// The values are written out and have gaps, so a new category must not shift the others.
    /// </summary>
    public enum Category { Default = 0, Gameplay = 1, UI = 2, PlayerMovement = 3, TobogganRun = 6 }

    public enum Player { Player0 = 0, System = 9999999 }

    /// <summary>
    /// Moving has two directions per action. ControlHint looks up the positive and the negative
    /// binding of both move actions to list the four walking keys.
    /// </summary>
    public const int Move_Horizontal = 0;
    public const int Move_Vertical = 1;
    /// <summary>
    /// ControlHint finds a binding by this number alone, so each action needs a number of its own.
    /// Keep the gaps: renumbering would separate the actions from their bindings.
    /// </summary>
    public const int UISubmit = 6;
    public const int CameraHorizontal = 8;
    public const int CameraVertical = 9;
    /// <summary>
    /// ControlHint shows fixed texts for this action and for CameraZoom, so other bindings would
    /// not change their hints.
    /// </summary>
    public const int CameraOrbit = 10;
    public const int UIBack = 12;
    public const int ExpandMap = 21;
    /// <summary>
    /// With a gamepad, the hint for this action is the one for ToggleChat.
    /// </summary>
    public const int SelectChat = 22;
    public const int Interact = 24;
    public const int OpenQuests = 25;
    public const int Jump = 29;
    public const int OpenSettings = 32;
    public const int Customizer = 33;
    public const int ToggleChat = 34;
    public const int ToggleSocial = 36;
    public const int CloseMap = 37;
    public const int OpenInventory = 38;
    public const int ToggleEmoteWheel = 39;
    public const int ToggleRunByDefault = 41;
    public const int Walk = 42;
    public const int SelfieChat = 43;
    public const int ToggleSelfieMode = 44;
    public const int CameraZoom = 46;
    public const int PanHorizontal = 47;
    public const int PanVertical = 48;
    public const int PanButton = 49;
    public const int SledTurn = 51;
    public const int Glide = 53;
    public const int OpenNotifications = 60;
    /// <summary>
    /// With a gamepad, the hints for this action and OpenStarShop name the button of SelectHud.
    /// </summary>
    public const int OpenSketches = 61;
    public const int OpenStarShop = 62;
    public const int SelectHud = 63;
    public const int OpenSettingsInGame = 64;

    /// <summary>Controllers whose input comes from the game itself.</summary>
    public static class CustomController
    {
        /// <summary>The touch controls on the screen, with the numbers of their elements.</summary>
        public static class VirtualControls
        {
            public const string Name = "VirtualControls";
            public const int SourceId = 0;
            public const string TypeId = "5b0f2c8e-17d4-4f6a-9c35-2e8d41a7b960";

            /// <summary>
            /// These numbers count elements, not actions: 12 is Zoom here, but UIBack among the
            /// actions. Don't pass one where the other is expected.
            /// </summary>
            public const int Movement_Horizontal = 0;
            public const int Movement_Vertical = 1;
            public const int A_Button = 3;
            public const int B_Button = 4;
            public const int Rotate_Horizontal = 6;
            public const int Rotate_Vertical = 7;
            public const int Rotate_Button = 10;
            public const int Zoom = 12;
            public const int Pan_Button = 13;
            public const int Pan_Horizontal = 14;
            public const int Pan_Vertical = 15;
            public const int X_Button = 16;
        }
    }
}
