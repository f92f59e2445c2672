import { Type } from '@feathersjs/typebox'
import { HIDDEN_ANSWER, SECURITY_QUESTIONS } from '@records/people/security-questions'
import { SecurityQuestion } from '@records/people/user'
import { checkValue } from '../../database/records'
import { hashPassword } from './passwords'

const Answers = Type.Array(SecurityQuestion)

/** The columns of an account that keep its answers: hashes for the server, their presence for everybody else. */
export async function answerColumns(sent: SecurityQuestion[], stored: (string | null)[] = []) {
  checkValue(Answers, sent, 'password_recovery')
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
