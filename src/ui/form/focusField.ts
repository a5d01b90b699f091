export const fieldAt = (path: string) =>
  document.querySelector<HTMLInputElement>(`[data-path="${CSS.escape(path)}"]`)

/** Puts the cursor into a field, once it is drawn. */
export const focusField = (path: string) => void requestAnimationFrame(() => fieldAt(path)?.focus())
