/// <summary>Says which project of the authoring service belongs to this game.</summary>
public class KxDataServerConfig : Asset
{
    [Authored] private int _projectID;

    public int ProjectID => _projectID;

    [NotYetUsed("For tools that make this file.")]
    public void Init(int inProjectiD) => _projectID = inProjectiD;
}
