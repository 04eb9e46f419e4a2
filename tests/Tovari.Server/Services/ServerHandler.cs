namespace Tovari.Server;

/// <summary>Handles logins and new accounts.</summary>
public class ServerHandler : ServiceHandler, ServerService
{
    public LoginResult Login(UserCertification userCertification, int masterVersion, string masterCrc, LoginDeviceInfo deviceInfo)
    {
        if (masterVersion != Masters.VERSION)
            return new LoginResult { Error = LoginResult.ErrorType.MismatchedMaster, MasterVersion = Masters.VERSION };
        if (masterCrc != Masters.CRC)
            return new LoginResult { Error = LoginResult.ErrorType.MismatchedMasterCRC };
        if (Server.Accounts.Identify(userCertification) is not { } account)
            return new LoginResult { Error = LoginResult.ErrorType.LoginFailed };
        Session.Credential = userCertification.Hash;
        var matches = new Matches(Server);
        // Don't rely on the timer: after an attack, a client tries to log in again only once, possibly before the timer has ended the battle.
        matches.EndOverdueMatches();
        // An attack by the user himself must be settled before he receives his record.
        if (matches.FindAttackBy(account.Id) is { } own)
            matches.EndWithoutReport(own);
        new StageReports(Server).EndAbandonedBattle(account);
        if (matches.FindAttackOn(account.Id) is { } attack)
        {
            Session.NotifyWhenLoginIsPossible(account);
            return new LoginResult { Error = LoginResult.ErrorType.Attacked, AttackedEndTime = attack.End };
        }
        // Simulated players carry out their due attacks now, before the user can change his town.
        new Leagues(Server).RunSimulatedAttacks();
        if (account.Session == null)
            new DailyAttacks(Server).AttackOfflineUser(account);
        Session.LogIn(account);
        account.Player.Field.CreateObstacles(silent: account.Player.TutorialData.IsNotOver);
        ResetUnsentData(account);
        Server.Accounts.Save(account);
        var installed = account.InstallTime;
        return new LoginResult
        {
            Executor = (PlayerServiceExecutor)Session.OpenService(typeof(PlayerService), new PlayerServiceExecutor(-1)),
            InstallTime = installed,
            InstallDate = installed.Date,
            BirthDate = Server.GetState<BirthDates>().Dates.TryGetValue(account.Id, out var birthDate) ? birthDate : null,
            IsIgnoreUserPushNotification = Server.GetState<SilentUsers>().Ids.Contains(account.Id),
            ShieldEndDate = Server.GetState<BattleBook>().GetShieldEnd(account.Id),
        };
    }

    public UserCertification CreateUser(string name)
        => Player.IsValidUserName(name, out var reason) ? Server.Accounts.Create(name) : throw new VokServiceException(reason);

    public DateTime GetServerDateTime() => TimeService.UtcNow;

    public void SendClientLog(ClientLog[] logs)
    {
    }

    public void SendMoveSceneKPI(MoveSceneKPI[] logs)
    {
    }

    public void SendSimpleKPI(string kpiLabel, string logLabel)
    {
    }

    /// <summary>Returns empty lists, so that clients send no statistics about visited screens and used buttons.</summary>
    public MoveSceneKPISetting GetClientKPISetting() => new() { Triggers = [], Operations = [] };

    public void RegisterDeviceToken(UserPlatformType platformType, string? deviceToken)
    {
    }

    public TryInheritingAccountCommand.Result TryInheritingAccount(string mailAddress, string password)
        => Server.GetState<MailBook>().Find(mailAddress) is { } mailAccount && mailAccount.IsPasswordCorrect(password)
            ? new() { IsSuccess = true, UserCertification = Server.Accounts.RenewCredential(Server.Accounts.Find(mailAccount.UserId)!) }
            : new();

    /// <summary>Only returns a code: nobody reads the mail that the user is asked to send.</summary>
    public TryRepaymentCommand.Result TryRepayment(UserCertification userCertification)
        => Server.Accounts.Identify(userCertification) is { } account
            ? new() { IsSuccess = true, Message = "払い戻しの申請を受け付けます。\n続けて、メールを送ってください。", RepaymentCode = $"R{account.Id}" }
            : new() { Message = "アカウントが存在しません。" };

    /// <summary>
    /// Resets the last building ids and the spells, which aren't sent to the client, so that client and server start with equal records.
    /// The price of the lost spells is refunded by letter.
    /// </summary>
    private void ResetUnsentData(Account account)
    {
        account.Player.Field.CopyMaxIdsFrom(null);
        foreach (var laboratory in account.Player.Field.MapElements.OfType<MagicLaboratory>())
        {
            var queue = laboratory.TimedMagicProducer;
            var paid = laboratory.SpellList.Sum(spell => (spell.Num + (queue.GetBy(spell.SpellLogicType)?.Num ?? 0)) * spell.SpellType.CreateCost);
            laboratory.Restore([], [], TimeService.UtcNow);
            laboratory.InitializeSpells();
            if (paid > 0)
            {
                new Letters(Server).Send(account, "魔法工房", "サーバーとの接続が切れると、魔法は残りません。\n作るのに使った小麦をお返しします。",
                    ItemSet.CreateByNotGemsResource(MagicLaboratory.resourceType, paid));
            }
        }
    }
}
