namespace Pellorin.Quests;

static class BackgroundTasks
{
    /// <summary>Starts an asynchronous operation without waiting for it, and logs an exception if the operation fails.</summary>
    /// <remarks>
    /// Failures are ignored after the component is destroyed, because open requests to the JavaScript program fail when the next session
    /// replaces the program.
    /// </remarks>
    public static void Begin(this Component owner, Func<Task> work) => Run(owner, work).LogFailure(owner);

    static async Task Run(Component owner, Func<Task> work)
    {
        try
        {
            await work();
        }
        catch (Exception) when (owner.IsDestroyed)
        {
        }
    }
}
