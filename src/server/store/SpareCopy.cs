using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Tamsel.Server;

/// <summary>Keeps a recent copy of the database. If the database is damaged or missing, the server continues with the copy.</summary>
internal sealed class SpareCopy(string file)
{
    private readonly string _copy = file + ".copy";

    internal bool Exists => File.Exists(_copy);

    /// <summary>Replaces the copy. Players can go on meanwhile.</summary>
    /// <exception cref="SqliteException">The database can't be copied, for example because it is damaged. The old copy stays.</exception>
    internal void Renew(SqliteConnection database)
    {
        string unfinished = _copy + ".new";
        try
        {
            // SQLite writes into an empty file if there is one. This one is closed to others already.
            PrivateFiles.Write(unfinished, "");
            using var command = database.CreateCommand();
            command.CommandText = "VACUUM INTO $file";
            command.Parameters.AddWithValue("$file", unfinished);
            command.ExecuteNonQuery();
            Flush(unfinished);
            File.Move(unfinished, _copy, overwrite: true);
        }
        finally
        {
            // If copying has failed, the unfinished file would only take space.
            File.Delete(unfinished);
        }
    }

    /// <summary>Moves the damaged database aside, and puts the copy in its place.</summary>
    /// <returns>When the copy was made; null if there is none, or if it is damaged too. Nothing is moved then.</returns>
    internal DateTime? Restore()
    {
        if (!File.Exists(_copy))
            return null;
        string unfinished = file + ".new";
        File.Copy(_copy, unfinished, overwrite: true);
        Flush(unfinished);
        if (!IsSound(unfinished))
        {
            File.Delete(unfinished);
            return null;
        }
        foreach (string part in new[] { "-wal", "-shm", "" })
        {
            if (File.Exists(file + part))
                File.Move(file + part, $"{file}.damaged{part}", overwrite: true);
        }
        File.Move(unfinished, file);
        return File.GetLastWriteTime(_copy);
    }

    /// <summary>Moves the database and its copy into a folder beside them, so that the next start begins anew.</summary>
    internal void SetAside()
    {
        string folder = string.Create(CultureInfo.InvariantCulture,
            $"{Path.GetDirectoryName(file)}/damaged-{TimeProvider.System.GetLocalNow():yyyyMMdd-HHmmss}");
        PrivateFiles.MakeFolder(folder);
        foreach (string part in new[] { "-wal", "-shm", ".copy", "" })
        {
            if (File.Exists(file + part))
                File.Move(file + part, Path.Combine(folder, Path.GetFileName(file) + part), overwrite: true);
        }
    }

    private static bool IsSound(string copy)
    {
        // SQLite takes an empty file for a new database.
        if (new FileInfo(copy).Length == 0)
            return false;
        var source = new SqliteConnectionStringBuilder { DataSource = copy, Pooling = false, Mode = SqliteOpenMode.ReadOnly };
        using var database = new SqliteConnection(source.ToString());
        try
        {
            database.Open();
            return IsSound(database);
        }
        catch (SqliteException)
        {
            return false;
        }
    }

    /// <summary>Looks through the whole file, which takes some hundredths of a second after a year of play.</summary>
    internal static bool IsSound(SqliteConnection database)
    {
        using var command = database.CreateCommand();
        command.CommandText = "PRAGMA quick_check(1)";
        return command.ExecuteScalar() is "ok";
    }

    private static void Flush(string written)
    {
        using var handle = File.OpenHandle(written, FileMode.Open, FileAccess.ReadWrite);
        RandomAccess.FlushToDisk(handle);
    }
}
