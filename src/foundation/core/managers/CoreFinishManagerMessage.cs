/// <summary>A manager's finishing routine is about to run.</summary>
public class CoreFinishManagerMessage : Message
{
    /// <summary>The object name of the manager.</summary>
    public string Name = "";
}
