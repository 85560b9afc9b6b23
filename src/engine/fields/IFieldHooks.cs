namespace Tamsel.Engine;

/// <summary>
/// For classes and structs whose authored fields are only the stored form of what they work with.
/// Runs around every writing and reading of the fields: content, JSON and copies, also for records inside lists.
/// Records and assets may be read on a worker thread and touch nothing but themselves; components are told on the main thread.
/// </summary>
public interface IFieldHooks
{
    /// <summary>The fields are about to be written or copied: bring them up to date. Content is built without this call to components.</summary>
    void BeforeWrite() { }

    /// <summary>The fields have been set from outside: take them over. On a component this comes before its first callback.</summary>
    void AfterRead() { }
}
