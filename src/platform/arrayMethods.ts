/*
 * Adds the array methods that old phones lack, such as an iPhone 7 with iOS 15. Both pages import this before
 * everything else, because MobX looks for these methods when it starts.
 */
type Added = Pick<unknown[], 'toSorted' | 'toReversed' | 'toSpliced' | 'with'>

const methods: Added & ThisType<unknown[]> = {
  toSorted(compare) {
    return [...this].sort(compare)
  },
  toReversed() {
    return [...this].reverse()
  },
  toSpliced(...change: [start: number, count?: number, ...added: unknown[]]) {
    const copy = [...this]
    copy.splice(...(change as [number, number]))
    return copy
  },
  with(index, value) {
    return this.toSpliced(index, 1, value)
  },
}

for (const [name, value] of Object.entries(methods)) {
  if (name in Array.prototype) continue
  Object.defineProperty(Array.prototype, name, { value, configurable: true, writable: true })
}
