namespace Tovari;

/// <summary>Who this machine is to a server. Each kind of server knows it by another name.</summary>
public partial class GameLogicComponent
{
    public static readonly string[] oldUserCertificationFilenames = ["c.dat"];

    /// <summary>Whether a server hears what is sent now. Without the network none does.</summary>
    public bool IsConnected => UseNetwork() && calls.IsConnected && TryInheritingAccountCallback == null;

    /// <summary>The player's own, from the login or from what he told.</summary>
    public DateTime? BirthDate { get; set; }

    public static bool IsAgreeTermsOfService() => FileUtils.LoadLatestFile(termsOfServiceConditionFilenames) != null;

    public static void AgreeTermsOfService()
        => FileUtils.SaveLatestFile(termsOfServiceConditionFilenames, SerializeUtils.GetByteArray(DateTime.UtcNow));

    public static string[] GetUserCertificationFilenames() => [$"c{GameEnvironment.GetVokSettings().ServerType}.dat"];

    /// <summary>Null on a machine that no server knows.</summary>
    public static UserCertification? LoadUserCertification()
        => (FileUtils.LoadLatestFile(GetUserCertificationFilenames()) ?? LoadOldCertification()) is { } data
            ? SerializeUtils.GetObject<UserCertification>(data)
            : null;

    public static void SaveUserCertificationFile(UserCertification userCertification)
        => FileUtils.SaveLatestFile(GetUserCertificationFilenames(), SerializeUtils.GetByteArray(userCertification));

    /// <summary>It is from a time when there was only one kind of server. No other may see it.</summary>
    private static byte[]? LoadOldCertification()
        => GameEnvironment.GetVokSettings().ServerType == ConnectServerType.RELEASE ? FileUtils.LoadLatestFile(oldUserCertificationFilenames) : null;
}
