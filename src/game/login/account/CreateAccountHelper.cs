/// <summary>Sends a request for a new account.</summary>
public static class CreateAccountHelper
{
    /// <param name="emailVerificationCode">Empty in the first request. The service then sends a code by e-mail.</param>
    /// <param name="loadingTextCallback">Called with a description of the current step.</param>
    public static async Task<WWWResponse<RegisterUserResponse>> CreateAccount(string displayName, string emailAddress, string password,
        string emailVerificationCode, Action<string>? loadingTextCallback = null)
    {
        NetworkManager.InitializeConnections();
        loadingTextCallback?.Invoke("Creating Account");
        var info = new RegisterAccountInfo
        {
            display_name = displayName.ToLowerInvariant(), email = emailAddress, password = password, emailVerificationCode = emailVerificationCode,
        };
        var answer = await SecurityController.SendWithClientToken(token => UserSrvHandler.Register(info, token));
        loadingTextCallback?.Invoke(answer.IsSuccess
            ? "Success!"
            : $"Failed to register account! reason={RegisterUserResponse.GetLocalizedError(answer.value.error)}");
        return answer;
    }
}
