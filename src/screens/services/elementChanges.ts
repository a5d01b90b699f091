import type { ServiceElementRecord } from '../../model/service/ServiceRecord'

type Elements = readonly ServiceElementRecord[]

const numbered = (elements: Elements) =>
  elements.map((element, elementPriority) => ({ ...element, elementPriority }))

/** The elements that carers fill in, in order, without removed ones. */
export const inOrder = (elements: Elements) =>
  elements
    .filter(({ removed }) => !removed)
    .toSorted((one, other) => one.elementPriority - other.elementPriority)

const withOrder = (elements: Elements, shown: Elements) => [
  ...numbered(shown),
  ...elements.filter(({ removed }) => removed),
]

/** Replaces the element with its changed version, or adds a new one at the end. */
export function changeElement(
  elements: Elements,
  before: ServiceElementRecord | null,
  element: ServiceElementRecord,
) {
  const isShown = before && !before.removed
  const shown = inOrder(elements)
  return withOrder(
    elements.filter((one) => one !== before),
    isShown ? shown.map((one) => (one === before ? element : one)) : [...shown, element],
  )
}

export function moveElement(elements: Elements, element: ServiceElementRecord, by: 1 | -1) {
  const shown = inOrder(elements)
  const place = shown.indexOf(element)
  const others = shown.toSpliced(place, 1)
  return withOrder(elements, others.toSpliced(place + by, 0, element))
}

/** Removes an element. A stored one is only hidden, so that its recorded values keep their name. */
export function takeOut(elements: Elements, element: ServiceElementRecord) {
  const shown = inOrder(elements).filter((one) => one !== element)
  return [...withOrder(elements, shown), ...(element.id === null ? [] : [{ ...element, removed: true }])]
}
