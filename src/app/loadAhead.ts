let loads = 0

/** Loads code that the user will need soon. If that fails, nobody is waiting for it yet. */
export async function loadAhead(load: () => Promise<unknown> | undefined) {
  loads++
  try {
    await load()
  } catch {
    // The user is told when they need it.
  } finally {
    loads--
  }
}

export const isLoadingAhead = () => loads > 0
