// The engine keeps static state, so only one application can run in a process at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
