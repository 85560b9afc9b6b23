/// <summary>Marks cameras that draw over the main one.</summary>
public class AssignCameraToStack : ManagedBehaviour;
