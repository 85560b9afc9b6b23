/// <summary>Sent before a manager's finishing routine runs.</summary>
public class CoreFinishManagerMessage : Message
{
    /// <summary>The object name of the manager.</summary>
    public string Name = "";
}
