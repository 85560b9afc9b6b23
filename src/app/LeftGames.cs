using System.Globalization;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>
/// Earlier versions began another stored game, in a folder such as "server-2", if a second copy of Tamsel was open. Players would look for
/// what they did there in vain, so they are told once where it is.
/// </summary>
internal static class LeftGames
{
    private const string Database = "server.db", ToldFile = "told.txt";

    private static readonly Dictionary<string, string> _texts = new()
    {
        ["en"] = "Tamsel has found a second stored game. An earlier version began it while another copy of Tamsel was open. Nothing in it is lost. "
            + "To play it, start Tamsel like this:",
        ["fr"] = "Tamsel a trouvé une deuxième partie enregistrée. Une ancienne version l’a commencée pendant qu’une autre copie de Tamsel était "
            + "ouverte. Rien n’y est perdu. Pour y jouer, lance Tamsel ainsi :",
        ["de"] = "Tamsel hat ein zweites gespeichertes Spiel gefunden. Eine frühere Version hat es begonnen, während eine andere Kopie von Tamsel "
            + "offen war. Nichts darin ist verloren. Um es zu spielen, starte Tamsel so:",
        ["es"] = "Tamsel ha encontrado una segunda partida guardada. Una versión anterior la empezó mientras había otra copia de Tamsel abierta. "
            + "No se ha perdido nada. Para jugarla, abre Tamsel así:",
        ["pt"] = "O Tamsel encontrou um segundo jogo guardado. Uma versão anterior começou-o enquanto havia outra cópia do Tamsel aberta. "
            + "Nada se perdeu. Para o jogares, abre o Tamsel assim:",
    };

    /// <param name="folder">The folder of the stored game that the player plays now.</param>
    internal static void Tell(string folder)
    {
        for (int number = 2; File.Exists(Path.Combine($"{folder}-{number}", Database)); number++)
        {
            string left = $"{folder}-{number}", told = Path.Combine(left, ToldFile);
            if (File.Exists(told))
                continue;
            string command = $"./play --server \"{left}\"";
            Log.Warning($"There is another stored game. To play it: {command}");
            ErrorBox.Show("Tamsel", $"{_texts.GetValueOrDefault(CultureInfo.CurrentUICulture.TwoLetterISOLanguageName, _texts["en"])}\n\n{command}");
            try
            {
                File.WriteAllText(told, "");
            }
            catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"The player will be told again of the other stored game: {problem.Message}");
            }
        }
    }
}
