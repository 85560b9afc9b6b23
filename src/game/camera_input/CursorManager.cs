/// <summary>How the pointer looks.</summary>
public partial class CursorManager : SingletonManagerBase<CursorManager>;
