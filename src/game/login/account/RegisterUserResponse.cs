/// <summary>The answer to a registration, with methods to interpret the errors of all account services.</summary>
public class RegisterUserResponse
{
    public string? refresh_token;
    public string? auth_token;
    public string? uuid;
    /// <summary>
    /// The key of the error, which the methods below interpret. Look at the success of the answer
    /// first: GetLocalizedError takes null for a missing answer, not for a success.
    /// </summary>
    public string? error;

    /// <summary>
    /// The service's "username" is the e-mail address: RegisterUserParams fills it from there.
    /// Errors about the name that other players see begin with "display_name" instead. Null gives
    /// false here and in the similar checks below.
    /// </summary>
    public static bool IsEmailError(string? inStatus) =>
        inStatus is "username_not_present" or "username_already_exists" or "invalid_username" or "username_validation_failed";

    /// <summary>
    /// The list is separate from the texts in TextOf. A new key needs an entry in both if it is to
    /// be recognised as an error of the name and also have its own message.
    /// </summary>
    public static bool IsDisplaynameError(string? inStatus) =>
        inStatus is "display_name_invalid_format" or "display_name_not_present" or "display_name_too_long" or "display_name_too_short"
            or "display_name_already_taken" or "display_name_profanity_check_failed" or "display_name_filter_rejected" or "same_as_old_display_name";

    /// <summary>
    /// The last key speaks of the name but counts as a password error. The form for new accounts
    /// likewise keeps it as the status of the password, and checks the password again once the name
    /// changes.
    /// </summary>
    public static bool IsPasswordError(string? inStatus) =>
        inStatus is "password_not_present" or "password_in_blacklist" or "password_is_too_short" or "password_is_too_long"
            or "display_name_cannot_contain_password";

    /// <summary>
    /// The form finds some of these itself: a birthday after today gives "future_date_not_allowed"
    /// and one before the first allowed year "date_out_of_range", without asking the service.
    /// </summary>
    public static bool IsBirthdayError(string? inStatus) =>
        inStatus is "age_criteria_failed" or "birthday_not_present" or "future_date_not_allowed" or "invalid_date_format" or "date_out_of_range";

    /// <summary>Whether the code from the e-mail was wrong. Also reports the result to the analytics, so call it once per code.</summary>
    public static bool IsInvalidOTP(string? inStatus)
    {
        // Only this exact key counts. Other refusals that concern codes, such as "too_many_otps",
        // return false, so callers must still look at the error itself.
        bool isInvalid = inStatus == "invalid_otp";
        if (isInvalid)
            AnalyticsManager.Event_OTPError();
        else
            AnalyticsManager.Event_OTPSuccess();
        return isInvalid;
    }

    /// <summary>Whether the service has sent a code by e-mail and waits for it.</summary>
    public static bool IsPendingEmailValidationError(string? inStatus) => inStatus == "pending_otp_confirmation";

    /// <summary>
    /// Looks for the definition before asking for its text, so a text missing from the chart data
    /// gives the fixed English words. For example, "invalid_otp" leads to ACCOUNTERROR_CODEINVALID
    /// and then to the text of that definition. Don't pass an empty status, which the form uses for
    /// a valid field: it would give the general failure message. Mark handles that case before it
    /// calls this.
    /// </summary>
    public static string GetLocalizedError(string? inStatus) =>
        LocalizationChartData.GetDefWithDefID(TextOf(inStatus), true) is null ? "Error Unknown" : LocalizationChartData.GetString(TextOf(inStatus));

    /// <summary>
    /// Turns the service's key into the id of a text. The comparison is exact, including case, and
    /// two keys share the text for a taken name. Unlisted keys end in the last arm, as does the
    /// form's own "unknown" for a name check without a usable answer, so a new error of the service
    /// still shows a general message.
    /// </summary>
    private static string TextOf(string? status) => status switch
    {
        // Without any answer, the server may have done it nevertheless.
        null => LocalizationDefDefines.UI_NOANSWER,
        "display_name_too_short" => LocalizationDefDefines.ACCOUNTERROR_NAMETOOSHORT,
        "display_name_too_long" => LocalizationDefDefines.ACCOUNTERROR_NAMETOOLONG,
        "display_name_invalid_format" => LocalizationDefDefines.ACCOUNTERROR_NAMEINVALID,
        "display_name_not_present" => LocalizationDefDefines.ACCOUNTERROR_NAMEMISSING,
        "display_name_already_taken" or "new_displayname_already_exists" => LocalizationDefDefines.ACCOUNTERROR_NAMETAKEN,
        "username_not_present" => LocalizationDefDefines.ACCOUNTERROR_EMAILMISSING,
        "username_already_exists" => LocalizationDefDefines.ACCOUNTERROR_EMAILTAKEN,
        "password_not_present" => LocalizationDefDefines.ACCOUNTERROR_PASSWORDMISSING,
        "birthday_not_present" => LocalizationDefDefines.ACCOUNTERROR_BIRTHDAYMISSING,
        "future_date_not_allowed" => LocalizationDefDefines.ACCOUNTERROR_BIRTHDAYINFUTURE,
        "age_criteria_failed" => LocalizationDefDefines.ACCOUNTERROR_TOOYOUNG,
        "invalid_date_format" => LocalizationDefDefines.ACCOUNTERROR_DATEINVALID,
        "invalid_gender" => LocalizationDefDefines.ACCOUNTERROR_CHOICEINVALID,
        "invalid_username" => LocalizationDefDefines.ACCOUNTERROR_EMAILINVALID,
        "password_in_blacklist" => LocalizationDefDefines.ACCOUNTERROR_PASSWORDTOOEASY,
        "password_is_too_long" => LocalizationDefDefines.ACCOUNTERROR_PASSWORDTOOLONG,
        "password_is_too_short" => LocalizationDefDefines.ACCOUNTERROR_PASSWORDTOOSHORT,
        "display_name_profanity_check_failed" => LocalizationDefDefines.ACCOUNTERROR_NAMEUNFRIENDLY,
        "display_name_filter_rejected" => LocalizationDefDefines.ACCOUNTERROR_NAMEREFUSED,
        "username_validation_failed" => LocalizationDefDefines.ACCOUNTERROR_EMAILUNREACHABLE,
        "date_out_of_range" => LocalizationDefDefines.ACCOUNTERROR_BIRTHDAYOUTOFRANGE,
        "display_name_cannot_contain_password" => LocalizationDefDefines.ACCOUNTERROR_NAMEHOLDSPASSWORD,
        "registration_not_allowed" => LocalizationDefDefines.ACCOUNTERROR_REGISTRATIONCLOSED,
        "invalid_otp" => LocalizationDefDefines.ACCOUNTERROR_CODEINVALID,
        "too_many_otps" => LocalizationDefDefines.ACCOUNTERROR_TOOMANYCODES,
        "same_as_old_display_name" => LocalizationDefDefines.ACCOUNTERROR_SAMENAME,
        _ => LocalizationDefDefines.UI_FAILED,
    };
}
