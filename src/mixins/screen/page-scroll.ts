/** It is the application's element that scrolls, not the window. */
export const scrollToTop = (): void => document.getElementById('app')?.scrollTo(0, 0)
