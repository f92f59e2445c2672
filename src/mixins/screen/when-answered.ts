/** For what a screen can do without: takes the answer when it comes. A call that fails leaves its place as it was. */
export async function whenAnswered<Answer>(call: Promise<Answer>, take: (answer: Answer) => void): Promise<void> {
  try {
    take(await call)
  } catch (error) {
    console.warn('A part of the screen stays as it was', error)
  }
}
