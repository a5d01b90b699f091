/** Scrolls an element to the top of the page, just below the sticky head, whose height depends on names and font size. */
export function scrollBelow(element: Element, head: HTMLElement) {
  const covered = Number.parseFloat(getComputedStyle(head).top) + head.offsetHeight
  window.scrollTo({ top: window.scrollY + element.getBoundingClientRect().top - covered })
}
