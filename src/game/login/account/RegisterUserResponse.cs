/// <summary>The answer to a registration, and the meaning of the keys that all account services refuse with.</summary>
public class RegisterUserResponse
{
    private const string UnknownErrorText = "3578";

    public string? refresh_token;
    public string? auth_token;
    public string? uuid;
    public string? error;

    // --- Which field an error is about --------------------------------------------------------------------------

    public static bool IsEmailError(string? inStatus) =>
        inStatus is "username_not_present" or "username_already_exists" or "invalid_username" or "username_validation_failed";

    public static bool IsDisplaynameError(string? inStatus) =>
        inStatus is "display_name_invalid_format" or "display_name_not_present" or "display_name_too_long" or "display_name_too_short"
            or "display_name_already_taken" or "display_name_profanity_check_failed" or "display_name_filter_rejected" or "same_as_old_display_name";

    public static bool IsPasswordError(string? inStatus) =>
        inStatus is "password_not_present" or "password_in_blacklist" or "password_is_too_short" or "password_is_too_long" or "display_name_cannot_contain_password";

    public static bool IsBirthdayError(string? inStatus) =>
        inStatus is "age_criteria_failed" or "birthday_not_present" or "future_date_not_allowed" or "invalid_date_format" or "date_out_of_range";

    /// <summary>The code of the letter was wrong. Each question is counted as the outcome of a code.</summary>
    public static bool IsInvalidOTP(string? inStatus)
    {
        bool isInvalid = inStatus == "invalid_otp";
        if (isInvalid)
            AnalyticsManager.Event_OTPError();
        else
            AnalyticsManager.Event_OTPSuccess();
        return isInvalid;
    }

    /// <summary>The service has sent a code and waits for it.</summary>
    public static bool IsPendingEmailValidationError(string? inStatus) => inStatus == "pending_otp_confirmation";

    // --- What the player reads ----------------------------------------------------------------------------------

    public static string GetLocalizedError(string? inStatus) =>
        LocalizationChartData.GetDefWithDefID(TextOf(inStatus), true) is null ? "Error Unknown" : LocalizationChartData.GetString(TextOf(inStatus));

    private static string TextOf(string? status) => status switch
    {
        "display_name_too_short" => "3564",
        "display_name_too_long" => "3565",
        "display_name_invalid_format" => "3566",
        "display_name_not_present" => "3567",
        "display_name_already_taken" or "new_displayname_already_exists" => "3568",
        "username_not_present" => "3569",
        "username_already_exists" => "3570",
        "password_not_present" => "3571",
        "birthday_not_present" => "3572",
        "future_date_not_allowed" => "3573",
        "age_criteria_failed" => "3574",
        "invalid_date_format" => "3576",
        "invalid_gender" => "3577",
        "invalid_username" => "4202",
        "password_in_blacklist" => "4203",
        "password_is_too_long" => "4418",
        "password_is_too_short" => "4419",
        "display_name_profanity_check_failed" => "4420",
        "display_name_filter_rejected" => "4421",
        "username_validation_failed" => "4422",
        "date_out_of_range" => "4980",
        "display_name_cannot_contain_password" => "6964",
        "registration_not_allowed" => "7423",
        "invalid_otp" => "8462",
        "same_as_old_display_name" => "18016",
        _ => UnknownErrorText,
    };
}
