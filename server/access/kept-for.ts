/** Keeps an answer for so many milliseconds, and as long as it is about the same. */
export function keptFor<Answer>(milliseconds: number) {
  let kept: { answer: Answer; about: string; until: number } | undefined
  return {
    answer(ask: () => Answer, about = ''): Answer {
      if (kept?.about !== about || performance.now() > kept.until) {
        kept = { answer: ask(), about, until: performance.now() + milliseconds }
      }
      return kept.answer
    },
    forget: () => (kept = undefined),
  }
}
