/// <summary>Reports of crashes.</summary>
public partial class CrashReportManager : SingletonManagerBase<CrashReportManager>;
