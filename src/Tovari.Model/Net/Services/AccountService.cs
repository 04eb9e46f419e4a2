namespace Tovari;

public interface AccountService : Service;
