namespace Pellorin;

/// <summary>The files of a test's game.</summary>
static class TestFolder
{
    /// <summary>Between two writes of the log. Other threads may still write settings there for a moment.</summary>
    public static void Delete(string folder)
    {
        LogFileWriter.semaphoreQueue.Wait();
        try
        {
            for (var tries = 1; ; tries++)
                try
                {
                    Directory.Delete(folder, recursive: true);
                    return;
                }
                catch (IOException) when (tries < 50)
                {
                    Thread.Sleep(20);
                }
        }
        finally
        {
            LogFileWriter.semaphoreQueue.Release(); // or the next test would wait for ever
        }
    }
}
