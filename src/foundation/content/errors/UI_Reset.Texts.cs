// The texts of the reset screen. They are part of the program, because the definitions may be missing when they are needed.
public partial class UI_Reset
{
    /// <summary>
    /// The arguments run English, French, German, Portuguese, Russian, Spanish. This field must
    /// stay above _texts in the same file: static fields are initialized from top to bottom, and
    /// the LOST_SERVER_CONNECTION entry reads the translations while _texts is being built. That
    /// sentence quotes them, so a change here alters both the button and the instruction to press
    /// it.
    /// </summary>
    private static readonly BuiltInText _retry = new("Retry", "Réessayer", "Erneut versuchen", "Tentar de novo", "Еще раз", "Reintentar");
    /// <summary>
    /// Belongs to WRONG_VERSION. BtnClicked_Button opens the update address for that error, except
    /// where ShowQuitButton is true: there the game quits before it gets that far.
    /// </summary>
    private static readonly BuiltInText _update = new("Update", "Mettre à jour", "Update", "Atualizar", "Обновить", "Actualizar");
    /// <summary>
    /// Unlike the retry caption, this one isn't inserted into the messages: the TIMEOUT texts spell
    /// out "OK" themselves and have to be changed along with it.
    /// </summary>
    private static readonly BuiltInText _ok = new("Ok");
    /// <summary>
    /// Label for codes whose IsShownAsError is true, such as AuthTokenJWTFailed.
    /// </summary>
    private static readonly BuiltInText _errorCode = new(
        "Error Code", "Code d’erreur", "Fehlercode", "Código do erro", "Код ошибки", "Código de error");
    /// <summary>
    /// Neutral label for codes that are no fault, such as NodeHop, so that the player isn't told of
    /// an error.
    /// </summary>
    private static readonly BuiltInText _code = new("Code", "Code", "Code", "Código", "Код", "Código");

    /// <summary>
    /// Three cases matter to ResetInCallback. An entry with a caption shows message and button; an
    /// entry with a null caption, such as UNSUPPORTED_DEVICE, shows the message without a button;
    /// an error with no entry, such as TOKEN_EXPIRED, shows nothing and is handled as if the button
    /// had been pressed. Adding an entry therefore makes a silent reset wait for the player. A
    /// second entry for the same key would replace the first without any exception, because the
    /// initializer assigns through the indexer.
    /// </summary>
    private static readonly Dictionary<SplashError, (BuiltInText Message, BuiltInText? Caption)> _texts = new()
    {
        [SplashError.NO_INTERNET] = (new("Please connect your device to the internet to continue.",
            "Connecte ton appareil à Internet pour continuer.",
            "Bitte verbinde dein Gerät mit dem Internet, um fortzufahren.",
            "Liga o teu dispositivo à internet para continuar.",
            "Чтобы продолжить, подключи устройство к интернету.",
            "Conecta tu dispositivo a internet para continuar."), _retry),
        [SplashError.WRONG_VERSION] = (new("Tamsel is out of date. Please update to latest version.",
            "Cette version de Tamsel est trop ancienne. Installe la dernière version.",
            "Tamsel ist nicht mehr aktuell. Bitte installiere die neueste Version.",
            "O Tamsel está desatualizado. Atualiza para a versão mais recente.",
            "Tamsel устарел. Установи последнюю версию.",
            "Tamsel no está actualizado. Instala la última versión."), _update),
        [SplashError.OUT_OF_SPACE] = (new("Your device is out of space. Please clear some space and try again.",
            "Ton appareil n’a plus d’espace libre. Libère de l’espace et réessaie.",
            "Auf deinem Gerät ist kein Platz mehr. Bitte schaffe Platz und versuche es erneut.",
            "O teu dispositivo não tem espaço livre. Liberta espaço e tenta de novo.",
            "На устройстве закончилось место. Освободи место и попробуй еще раз.",
            "Tu dispositivo no tiene espacio. Libera espacio e inténtalo de nuevo."), _retry),
        [SplashError.NO_CHARTS] = (new("Cannot connect to the Tamsel servers. Please try again.",
            "Impossible de se connecter aux serveurs de Tamsel. Réessaie.",
            "Keine Verbindung zu den Tamsel-Servern. Bitte versuche es erneut.",
            "Não é possível ligar aos servidores do Tamsel. Tenta de novo.",
            "Не удалось подключиться к серверам Tamsel. Попробуй еще раз.",
            "No se puede conectar con los servidores de Tamsel. Inténtalo de nuevo."), _retry),
        [SplashError.UPDATING] = (new("We are hard at work updating Tamsel",
            "Nous sommes en train de mettre Tamsel à jour",
            "Wir arbeiten gerade an einem Update von Tamsel",
            "Estamos a atualizar o Tamsel",
            "Мы как раз обновляем Tamsel",
            "Estamos actualizando Tamsel"), _retry),
        [SplashError.ENGINE_VERSION] = (new("The engine is out of date. The current version lies in the folder \"engine\" of the build share."), _ok),
        [SplashError.UNENCRYPTED_CHART] = (new("Invalid data. Please restart Tamsel",
            "Données non valides. Redémarre Tamsel",
            "Ungültige Daten. Bitte starte Tamsel neu",
            "Dados inválidos. Reinicia o Tamsel",
            "Неверные данные. Перезапусти Tamsel",
            "Datos no válidos. Reinicia Tamsel"), _retry),
        [SplashError.CHART_ERROR] = (new("There was an error updating data.",
            "Une erreur s’est produite pendant la mise à jour des données.",
            "Beim Aktualisieren der Daten ist ein Fehler aufgetreten.",
            "Ocorreu um erro ao atualizar os dados.",
            "При обновлении данных произошла ошибка.",
            "Hubo un error al actualizar los datos."), _retry),
        [SplashError.TIMEOUT] = (new("You were gone for too long and got logged out! Press OK to play again.",
            "Ton absence a duré trop longtemps, et ta session est fermée ! Appuie sur OK pour rejouer.",
            "Du warst zu lange weg und wurdest abgemeldet! Drücke OK, um weiterzuspielen.",
            "Estiveste fora demasiado tempo e a tua sessão terminou! Carrega em OK para voltar a jogar.",
            "Тебя слишком долго не было, и ты вышел из игры! Нажми OK, чтобы играть снова.",
            "¡Estuviste fuera demasiado tiempo y se cerró tu sesión! Pulsa OK para volver a jugar."), _ok),
        [SplashError.BUNDLE_INCOMPATIBLE] = (new("There was a critical error updating Tamsel",
            "Une erreur critique s’est produite pendant la mise à jour de Tamsel",
            "Beim Aktualisieren von Tamsel ist ein schwerer Fehler aufgetreten",
            "Ocorreu um erro crítico ao atualizar o Tamsel",
            "При обновлении Tamsel произошла критическая ошибка",
            "Hubo un error crítico al actualizar Tamsel"), _ok),
        [SplashError.RELOADALLCHARTS] = (new("Tamsel has been updated. Please log in again.",
            "Tamsel a été mis à jour. Reconnecte-toi.",
            "Tamsel wurde aktualisiert. Bitte melde dich erneut an.",
            "O Tamsel foi atualizado. Entra outra vez.",
            "Tamsel обновлен. Войди в игру еще раз.",
            "Tamsel se ha actualizado. Inicia sesión de nuevo."), null),
        [SplashError.UNSUPPORTED_DEVICE] = (new("Unfortunately, your device is too old and is not supported by Tamsel",
            "Malheureusement, ton appareil est trop ancien pour Tamsel",
            "Leider ist dein Gerät zu alt und wird von Tamsel nicht unterstützt",
            "Infelizmente, o teu dispositivo é demasiado antigo e não é compatível com o Tamsel",
            "К сожалению, твое устройство слишком старое и не поддерживается Tamsel",
            "Lamentablemente, tu dispositivo es demasiado antiguo y no es compatible con Tamsel"), null),
        [SplashError.SLOW_INTERNET] = (new("There seems to be a problem with your device's connection to the internet. "
            + "This may cause unexpected issues while playing Tamsel"), _retry),
        [SplashError.LOST_SERVER_CONNECTION] = (new($"Your connection to the server has been lost! Press {_retry.English} to play again.",
            $"La connexion au serveur a été perdue\u00A0! Appuie sur {_retry.French} pour rejouer.",
            $"Deine Verbindung zum Server wurde unterbrochen. Drücke auf „{_retry.German}“, um weiterzuspielen.",
            $"Sua conexão com o servidor se perdeu. Toque em {_retry.Portuguese} para jogar de novo.",
            $"Соединение с сервером потеряно! Чтобы играть снова, нажмите {_retry.Russian}.",
            $"¡Se perdió la conexión con el servidor! Presiona {_retry.Spanish} para jugar de nuevo."), _retry),
        [SplashError.SERVER_OUT_OF_SPACE] = (new("The server can't store your game: its disk is full. Once there is space again, you can play on.",
            "Le serveur ne peut pas enregistrer ta partie : son disque est plein. Dès qu’il y aura de la place, tu pourras continuer.",
            "Der Server kann dein Spiel nicht speichern: Seine Festplatte ist voll. Sobald dort wieder Platz ist, kannst du weiterspielen.",
            "O servidor não consegue guardar o teu jogo: o disco está cheio. Assim que houver espaço, podes continuar a jogar.",
            "Сервер не может сохранить твою игру: его диск заполнен. Когда место появится, можно будет играть дальше.",
            "El servidor no puede guardar tu partida: su disco está lleno. En cuanto haya espacio, podrás seguir jugando."), _retry),
    };

    /// <summary>The message with the error code, and the text of the button. Each is null if there is none.</summary>
    public static (string? Message, string? Caption) TamselErrors(SplashError inSplashError, ErrorCode inErrorCode)
    {
        // The default is a pair of nulls. For FORCE_RESET, for example, ResetInCallback gets a
        // null message and calls BtnClicked_Button at once, without opening the screen.
        if (!_texts.TryGetValue(inSplashError, out var text))
            return default;
        // Only this error prefers a text from the localization data, and only if ValidLoc accepts
        // it. The entry in _texts is needed even then: the lookup above would otherwise return
        // early, and the caption still comes from it.
        bool isCritical = inSplashError == SplashError.BUNDLE_INCOMPATIBLE && ValidLoc(SystemLocalizationDefDefines.UI_LABEL_ERRORINCOMPATIBLE);
        string message = isCritical ? GetLoc(SystemLocalizationDefDefines.UI_LABEL_ERRORINCOMPATIBLE) : $"{text.Message}";
        // The label follows the error code and not the splash error, so the same message can carry
        // either one: with Logout (1006, false) it is _code, with CannotPhoneHome (1003, true) it
        // is _errorCode.
        string code = inErrorCode.ToString($"{(inErrorCode.IsShownAsError ? _errorCode : _code)}");
        // A null caption is passed on as null and not as an empty text, because ResetInCallback
        // activates the button for any caption that isn't null.
        return ($"{message}\n\n{code}", text.Caption?.ToString());
    }

    /// <summary>
    /// An error can occur before the settings manager exists or after it is gone. The language of
    /// the system then takes the place of the player's setting.
    /// </summary>
    public static Language GetLanguage => GlobalSettingsManager.instance.Exists() ? GlobalSettingsManager.instance.language : Languages.OfSystem;

    /// <summary>
    /// Asks the chart data only while it exists, since a reset may come before it has loaded. The
    /// fallback is a value that ValidLoc rejects, so TamselErrors then keeps its built-in message.
    /// </summary>
    public static string GetLoc(string inDefId) =>
        SystemLocalizationChartData.instance.Exists() ? SystemLocalizationChartData.GetString(inDefId) : "";

    /// <summary>
    /// Besides the fallback of GetLoc, a stored text of exactly "-1" counts as missing. Call this
    /// before showing the result of GetLoc, as TamselErrors does, or the player could read "-1" as
    /// the message.
    /// </summary>
    public static bool ValidLoc(string inDefId) => GetLoc(inDefId) is not ("-1" or "");
}
