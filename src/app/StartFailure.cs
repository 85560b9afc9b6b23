using System.Globalization;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Tells players why the game can't start. The game's own texts are not loaded yet at that time.</summary>
internal static class StartFailure
{
    private static readonly Dictionary<string, (string Unwritable, string Unreadable)> _texts = new()
    {
        ["en"] = ("Tamsel can't store your game. Free some disk space and start Tamsel again. The folder is:",
            "Tamsel can't read your stored game. Put a copy of it into its folder, or move the folder away to begin anew:"),
        ["fr"] = ("Tamsel ne peut pas enregistrer ta partie. Libère de l'espace sur le disque, puis relance Tamsel. Le dossier est :",
            "Tamsel ne peut pas lire ta partie. Remets une copie dans son dossier, ou déplace le dossier pour recommencer :"),
        ["de"] = ("Tamsel kann dein Spiel nicht speichern. Schaffe Platz auf der Festplatte und starte Tamsel neu. Der Ordner ist:",
            "Tamsel kann dein gespeichertes Spiel nicht lesen. Lege eine Kopie in den Ordner, oder verschiebe ihn, um neu zu beginnen:"),
        ["es"] = ("Tamsel no puede guardar tu partida. Libera espacio en el disco y vuelve a abrir Tamsel. La carpeta es:",
            "Tamsel no puede leer tu partida. Pon una copia en su carpeta, o mueve la carpeta a otro sitio para empezar de nuevo:"),
        ["pt"] = ("O Tamsel não consegue salvar seu jogo. Libere espaço no disco e abra o Tamsel de novo. A pasta é:",
            "O Tamsel não consegue ler seu jogo salvo. Ponha uma cópia na pasta, ou mova a pasta para começar de novo:"),
    };

    /// <param name="problem">Its message goes into the log, and below the text for the player.</param>
    /// <param name="folder">The folder with the stored game.</param>
    internal static void Show(Exception problem, string folder)
    {
        Log.Error(problem.Message);
        string language = CultureInfo.CurrentUICulture.TwoLetterISOLanguageName;
        var texts = _texts.GetValueOrDefault(language, _texts["en"]);
        ErrorBox.Show("Tamsel", $"{(problem is InvalidDataException ? texts.Unreadable : texts.Unwritable)}\n{folder}\n\n{problem.Message}");
    }
}
