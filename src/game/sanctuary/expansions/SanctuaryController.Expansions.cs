// The owner's plan for further rooms. Not built yet.
public partial class SanctuaryController
{
    /// <summary>Forgets the plan.</summary>
    public void ClearModifications() { }
}
