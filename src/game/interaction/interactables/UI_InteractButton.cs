/// <summary>Shows what the interact action would do now, and does it.</summary>
public partial class UI_InteractButton : BehaviourBase;
