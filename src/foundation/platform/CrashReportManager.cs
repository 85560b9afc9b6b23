/// <summary>Reports of crashes.</summary>
public class CrashReportManager : SingletonManagerBase<CrashReportManager>;
