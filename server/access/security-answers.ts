import { HIDDEN_ANSWER, SECURITY_QUESTIONS } from '@records/security-questions'
import type { SecurityQuestion } from '@records/user'
import { hashPassword } from './passwords'

/** The columns of an account that keep its answers: hashes for the server, their presence for everybody else. */
export async function answerColumns(sent: SecurityQuestion[], stored: (string | null)[] = []) {
  const recovery_answers = await Promise.all(
    SECURITY_QUESTIONS.map((question, index) => {
      const answer = sent.find((one) => one.question === question)?.answer
      if (answer === HIDDEN_ANSWER) return stored[index] ?? null
      return answer ? hashPassword(answer) : null
    }),
  )
  return {
    recovery_answers,
    password_recovery: SECURITY_QUESTIONS.map((question, index) => ({
      question,
      answer: recovery_answers[index] ? HIDDEN_ANSWER : '',
    })),
  }
}
