namespace Tovari;

public interface GeneralService : Service;
