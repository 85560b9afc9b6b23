/*
 * Builds the database's tables and brings older databases up to date. The SQL steps stand in a
 * fixed order, and SQLite's user_version holds how many of them a database has been through.
 * BringUpToDate reads that number and runs the steps from there on, each in a transaction of its
 * own that also raises the number. A new database starts at 0 and goes through all of them; one
 * that is up to date runs none. A step that a database has done isn't run there again, so a later
 * edit of it would reach only databases that haven't come that far.
 */
namespace Tamsel.Server;

// The tables. Each step changes those of the version before it, so new steps are only added at the end.
internal sealed partial class Store
{
    /// <summary>
    /// The position in the list is the version: the step at index n turns version n into n + 1. A
    /// database at version 2 has the conversations but not the index tokens_by_account, so it
    /// begins with that index and is then at version 3. Inserting, removing or reordering steps
    /// would make existing databases skip some or repeat others. A step may hold several statements
    /// and may move data: daily_counts takes over the rows of games and rounds before these are
    /// dropped. A NOT NULL column that is added to an existing table needs a default, because
    /// SQLite must fill the rows that are there.
    /// </summary>
    private static readonly string[] _steps =
    [
        """
        CREATE TABLE settings (name TEXT PRIMARY KEY, value TEXT NOT NULL);

        CREATE TABLE accounts (
            number INTEGER PRIMARY KEY AUTOINCREMENT,
            uuid TEXT NOT NULL UNIQUE,
            email TEXT NOT NULL UNIQUE,
            password TEXT NOT NULL,
            name TEXT NOT NULL,
            name_key TEXT NOT NULL UNIQUE,
            birthday TEXT, gender TEXT,
            language TEXT NOT NULL DEFAULT 'en', country TEXT NOT NULL DEFAULT 'US',
            marketing INTEGER NOT NULL DEFAULT 0,
            voice_chat TEXT NOT NULL DEFAULT 'everybody',
            flags INTEGER NOT NULL DEFAULT 0,
            suspended INTEGER NOT NULL DEFAULT 0,
            must_rename INTEGER NOT NULL DEFAULT 0,
            look TEXT NOT NULL DEFAULT '', home_look TEXT NOT NULL DEFAULT '',
            made INTEGER NOT NULL);

        CREATE TABLE tokens (
            hash TEXT PRIMARY KEY, kind INTEGER NOT NULL, account TEXT, ends INTEGER NOT NULL);
        CREATE INDEX tokens_by_end ON tokens (ends);

        CREATE TABLE codes (email TEXT PRIMARY KEY, hash TEXT NOT NULL, ends INTEGER NOT NULL, tries INTEGER NOT NULL);

        CREATE TABLE items (
            id TEXT PRIMARY KEY, owner TEXT NOT NULL REFERENCES accounts (uuid) ON DELETE CASCADE,
            type INTEGER NOT NULL, def TEXT NOT NULL, components TEXT NOT NULL, made INTEGER NOT NULL);
        CREATE INDEX items_by_owner ON items (owner, type);

        CREATE TABLE reports (
            number INTEGER PRIMARY KEY AUTOINCREMENT, kind TEXT NOT NULL, account TEXT, text TEXT NOT NULL, made INTEGER NOT NULL);
        """,
        """
        CREATE TABLE conversations (id TEXT PRIMARY KEY, title TEXT NOT NULL, type TEXT NOT NULL);
        CREATE TABLE participants (
            conversation TEXT NOT NULL REFERENCES conversations (id) ON DELETE CASCADE, uuid TEXT NOT NULL, PRIMARY KEY (conversation, uuid));
        CREATE INDEX participants_by_uuid ON participants (uuid);
        CREATE TABLE messages (
            number INTEGER PRIMARY KEY AUTOINCREMENT, conversation TEXT NOT NULL REFERENCES conversations (id) ON DELETE CASCADE,
            source TEXT NOT NULL, text TEXT NOT NULL, mask TEXT NOT NULL, allowed INTEGER NOT NULL, sent INTEGER NOT NULL);
        CREATE INDEX messages_by_conversation ON messages (conversation, number);

        CREATE TABLE follows (
            uuid TEXT NOT NULL, followed TEXT NOT NULL, favorite INTEGER NOT NULL DEFAULT 0, made INTEGER NOT NULL, changed INTEGER NOT NULL,
            PRIMARY KEY (uuid, followed));
        CREATE INDEX follows_by_followed ON follows (followed);
        CREATE TABLE blocks (uuid TEXT NOT NULL, blocked TEXT NOT NULL, made INTEGER NOT NULL, PRIMARY KEY (uuid, blocked));
        """,
        "CREATE INDEX tokens_by_account ON tokens (account, kind)",
        """
        CREATE TABLE orders (
            owner TEXT NOT NULL REFERENCES accounts (uuid) ON DELETE CASCADE, def TEXT NOT NULL, day INTEGER NOT NULL, PRIMARY KEY (owner, def));
        """,
        """
        CREATE TABLE games (
            owner TEXT PRIMARY KEY REFERENCES accounts (uuid) ON DELETE CASCADE, day INTEGER NOT NULL, paid INTEGER NOT NULL);
        """,
        "CREATE TABLE experience (uuid TEXT PRIMARY KEY REFERENCES accounts (uuid) ON DELETE CASCADE, total INTEGER NOT NULL)",
        """
        CREATE TABLE quests (
            owner TEXT NOT NULL REFERENCES accounts (uuid) ON DELETE CASCADE, def TEXT NOT NULL, progress TEXT NOT NULL, PRIMARY KEY (owner, def));
        """,
        """
        CREATE TABLE payments (
            ticket TEXT PRIMARY KEY, owner TEXT NOT NULL REFERENCES accounts (uuid) ON DELETE CASCADE, product TEXT NOT NULL,
            made INTEGER NOT NULL, paid INTEGER NOT NULL DEFAULT 0);
        CREATE INDEX payments_by_owner ON payments (owner, paid);
        """,
        """
        CREATE TABLE finds (
            owner TEXT NOT NULL REFERENCES accounts (uuid) ON DELETE CASCADE, thing TEXT NOT NULL, ends INTEGER NOT NULL, PRIMARY KEY (owner, thing));
        """,
        // Players can trade lockpicks.
        """UPDATE items SET components = json_set(components, '$.Tradable', json('{"isInTradeList":false}')) WHERE def = '8372'""",
        """
        CREATE TABLE seasons (
            owner TEXT NOT NULL REFERENCES accounts (uuid) ON DELETE CASCADE, number INTEGER NOT NULL,
            points INTEGER NOT NULL DEFAULT 0, has_pass INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (owner, number));
        CREATE TABLE challenges (
            owner TEXT NOT NULL REFERENCES accounts (uuid) ON DELETE CASCADE, season INTEGER NOT NULL, def TEXT NOT NULL,
            count INTEGER NOT NULL, keys TEXT NOT NULL, PRIMARY KEY (owner, season, def));
        CREATE TABLE tiers (
            owner TEXT NOT NULL REFERENCES accounts (uuid) ON DELETE CASCADE, season INTEGER NOT NULL, def TEXT NOT NULL,
            PRIMARY KEY (owner, season, def));
        CREATE TABLE occasions (
            owner TEXT NOT NULL REFERENCES accounts (uuid) ON DELETE CASCADE, name TEXT NOT NULL, PRIMARY KEY (owner, name));
        ALTER TABLE experience ADD COLUMN made_day INTEGER NOT NULL DEFAULT 0;
        ALTER TABLE experience ADD COLUMN made INTEGER NOT NULL DEFAULT 0;
        """,
        """
        CREATE TABLE rounds (
            owner TEXT PRIMARY KEY REFERENCES accounts (uuid) ON DELETE CASCADE, day INTEGER NOT NULL, paid INTEGER NOT NULL);
        """,
        """
        CREATE TABLE saved_games (
            owner TEXT NOT NULL REFERENCES accounts (uuid) ON DELETE CASCADE, level TEXT NOT NULL, state TEXT NOT NULL, PRIMARY KEY (owner, level));
        """,
        """
        CREATE TABLE definitions (
            id TEXT PRIMARY KEY, chart TEXT NOT NULL, name TEXT NOT NULL, data TEXT NOT NULL, columns TEXT NOT NULL, state INTEGER NOT NULL,
            changed INTEGER NOT NULL, author TEXT NOT NULL, session TEXT NOT NULL);
        CREATE INDEX definitions_by_chart ON definitions (chart, changed);
        CREATE TABLE definition_locks (
            def TEXT PRIMARY KEY, entry TEXT NOT NULL UNIQUE, author TEXT NOT NULL, session TEXT NOT NULL, made INTEGER NOT NULL);
        CREATE TABLE definition_history (
            number INTEGER PRIMARY KEY AUTOINCREMENT, chart TEXT NOT NULL, def TEXT NOT NULL, author TEXT NOT NULL, command TEXT NOT NULL,
            comment TEXT NOT NULL, made INTEGER NOT NULL, before TEXT NOT NULL, after TEXT NOT NULL);
        CREATE INDEX definition_history_by_def ON definition_history (def);
        CREATE TABLE delivered_definitions (
            id TEXT PRIMARY KEY, chart TEXT NOT NULL, name TEXT NOT NULL, data TEXT NOT NULL, columns TEXT NOT NULL, state INTEGER NOT NULL);
        """,
        "CREATE TABLE bets (owner TEXT PRIMARY KEY REFERENCES accounts (uuid) ON DELETE CASCADE, likes INTEGER NOT NULL)",
        """
        CREATE TABLE daily_counts (
            owner TEXT NOT NULL REFERENCES accounts (uuid) ON DELETE CASCADE, what TEXT NOT NULL, day INTEGER NOT NULL, count INTEGER NOT NULL,
            PRIMARY KEY (owner, what));
        INSERT INTO daily_counts SELECT owner, 'games', day, paid FROM games;
        INSERT INTO daily_counts SELECT owner, 'rounds', day, paid FROM rounds;
        DROP TABLE games;
        DROP TABLE rounds;
        CREATE TABLE begun_games (
            owner TEXT PRIMARY KEY REFERENCES accounts (uuid) ON DELETE CASCADE, session INTEGER NOT NULL, game TEXT NOT NULL,
            started INTEGER NOT NULL);
        """,
        """
        CREATE TABLE origins (
            owner TEXT PRIMARY KEY REFERENCES accounts (uuid) ON DELETE CASCADE, session INTEGER NOT NULL, level TEXT NOT NULL);
        """,
        """
        CREATE TABLE callers (owner TEXT PRIMARY KEY REFERENCES accounts (uuid) ON DELETE CASCADE, channel TEXT NOT NULL);
        CREATE TABLE party_members (
            owner TEXT PRIMARY KEY REFERENCES accounts (uuid) ON DELETE CASCADE, session INTEGER NOT NULL, place INTEGER NOT NULL,
            party TEXT NOT NULL, leader TEXT NOT NULL, quest TEXT NOT NULL, is_open INTEGER NOT NULL, departs INTEGER NOT NULL);
        """,
        """
        CREATE TABLE open_questions (
            owner TEXT NOT NULL REFERENCES accounts (uuid) ON DELETE CASCADE, asker TEXT NOT NULL, session INTEGER NOT NULL, state INTEGER,
            PRIMARY KEY (owner, asker));
        """,
        // With the times in the index, the newest message is found without reading the others.
        """
        DROP INDEX messages_by_conversation;
        CREATE INDEX messages_by_conversation ON messages (conversation, number, sent);
        """,
        // The content can change what a challenge asks for.
        "ALTER TABLE challenges ADD COLUMN target INTEGER NOT NULL DEFAULT 0",
        // The content can change what a level needs. This is the highest one that the player has reached.
        "ALTER TABLE experience ADD COLUMN level INTEGER NOT NULL DEFAULT 0",
        "ALTER TABLE begun_games ADD COLUMN own INTEGER NOT NULL DEFAULT 0",
        """
        CREATE TABLE told_prizes (
            number INTEGER PRIMARY KEY AUTOINCREMENT, owner TEXT NOT NULL REFERENCES accounts (uuid) ON DELETE CASCADE,
            session INTEGER NOT NULL, game INTEGER NOT NULL, likes INTEGER NOT NULL);
        CREATE INDEX told_prizes_by_owner ON told_prizes (owner);
        """,
        // The experience gained in the player's level. NULL for players who have gained none since then.
        "ALTER TABLE experience ADD COLUMN gained INTEGER",
        // Players keep what they have collected in a game, not only likes.
        $"""
        ALTER TABLE told_prizes RENAME COLUMN likes TO count;
        ALTER TABLE told_prizes ADD COLUMN thing TEXT NOT NULL DEFAULT '{Goods.Likes}';
        """,
        KeepPieces,
    ];

    /// <summary>
    /// Players earned three pieces of the orchard's pictures by what they did in all their games. Now it must happen within one game. Whoever had
    /// earned a piece in the old way keeps it.
    /// </summary>
    internal static string KeepPieces => KeepPiece(Match3AchievementType.MakeFlyers, 25, 4)
        + KeepPiece(Match3AchievementType.MakeBombBirds, 80, 5) + KeepPiece(Match3AchievementType.HatchPowerups, 100, 5);

    /// <summary>
    /// Builds one UPDATE that raises the counter for a single game to the new goal if the counter
    /// for all games had reached the old one. With 25 and 4, an item with 30 in all and 2 in one
    /// game gets 4; one with 24 in all is left alone, and one that has 6 in one game keeps its 6. A
    /// missing single-game counter is taken as 0, since a comparison with NULL would leave the item
    /// out. A missing old counter gives NULL, and so no change. The semicolon at the end lets
    /// KeepPieces join several of these.
    /// </summary>
    private static string KeepPiece(Match3AchievementType count, int former, int inOneGame) => $"""
        UPDATE items SET components = json_set(components, '$.UserVar.values."{(int)count.OfSingleGame()}"', {inOneGame}) WHERE def = '57111'
            AND json_extract(components, '$.UserVar.values."{(int)count}"') >= {former}
            AND ifnull(json_extract(components, '$.UserVar.values."{(int)count.OfSingleGame()}"'), 0) < {inOneGame};
        """;

    /// <summary>
    /// Runs the steps that this database still lacks, so it must come before anything that relies
    /// on the newest tables. A version above the number of steps means that a newer program has
    /// written the file. It is then refused before any step runs, because this program doesn't know
    /// what those later steps have changed. If a step fails, its exception goes to the caller. The
    /// steps before it are kept, and the next start tries again from the one that failed.
    /// </summary>
    private void BringUpToDate()
    {
        // SQLite keeps this number in the header of the database file. It is 0 in a new file, so
        // the loop then begins with the first step.
        int done = First("PRAGMA user_version", row => row.GetInt32(0));
        // Ends what reading may have begun on the connection. SQLite can't nest transactions, so
        // none may be open when the loop begins its own.
        End(keep: true);
        if (done > _steps.Length)
            throw new InvalidDataException(
                $"\"{_database.DataSource}\" was written by a newer version of the game. Start that version, or use another folder.");
        // The count of finished steps is also the index of the next one. At version 3 the loop
        // begins with _steps[3], which makes the table orders, and stores 4 afterwards. If the
        // count equals the length of the list, nothing runs.
        for (; done < _steps.Length; done++)
        {
            // One transaction for each step, not one for all, so finished steps stay if a later
            // one fails. If an exception leaves the block before the commit, disposing the
            // transaction rolls the step back.
            using var step = _database.BeginTransaction();
            using var command = _database.CreateCommand();
            // Microsoft.Data.Sqlite wants a command to carry the transaction that is open on its
            // connection.
            command.Transaction = step;
            command.CommandText = $"{_steps[done]}; PRAGMA user_version = {done + 1}";
            command.ExecuteNonQuery();
            // From here on both the changes and the new number are kept. The next round of the
            // loop can rely on the tables as this step left them.
            step.Commit();
        }
    }
}
