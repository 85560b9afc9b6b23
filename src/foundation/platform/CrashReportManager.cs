/// <summary>For reporting crashes. Not built yet.</summary>
public class CrashReportManager : SingletonManagerBase<CrashReportManager>;
