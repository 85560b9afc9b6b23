namespace Tamsel.Engine;

/// <summary>
/// For classes and structs that work with other data than their authored fields. They convert between the two here. The methods
/// are called for content, JSON and copies, also for records inside lists. Records and assets may be read on a worker thread, so
/// they must only touch their own data. Components are called on the main thread.
/// </summary>
public interface IFieldHooks
{
    /// <summary>Called before the fields are stored or copied. Update them here. Components are not called when content is built.</summary>
    void BeforeWrite() { }

    /// <summary>Called after the fields were set from outside. Use their new values here. Components get this call before all others.</summary>
    void AfterRead() { }
}
