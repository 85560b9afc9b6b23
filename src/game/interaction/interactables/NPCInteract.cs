/// <summary>An interaction with somebody, or with something that stands for somebody, such as the sign at a booth.</summary>
public class NPCInteract : Interaction;
