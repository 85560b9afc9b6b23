/// <summary>Asks the user service for a new account.</summary>
public static class CreateAccountHelper
{
    /// <param name="emailVerificationCode">Empty for the first request, which makes the service send one.</param>
    /// <param name="loadingTextCallback">Is told how it goes.</param>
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
