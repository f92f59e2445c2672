import { Type } from '@feathersjs/typebox'
import { HIDDEN_ANSWER, SECURITY_QUESTIONS } from '@records/people/security-questions'
import { SecurityQuestion } from '@records/people/user'
import { checkValue } from '../../database/records'
import { hashPassword, isPassword } from './passwords'

const Answers = Type.Array(SecurityQuestion)

/** The columns of an account that keep its answers: hashes for the server, their presence for everybody else. */
export async function answerColumns(sent: SecurityQuestion[], stored: (string | null)[] = []) {
  checkValue(Answers, sent, 'password_recovery')
  const recovery_answers = await Promise.all(
    SECURITY_QUESTIONS.map(async (question, index) => {
      const answer = sent.find((one) => one.question === question)?.answer
      const hash = stored[index] ?? null
      if (!answer) return null
      // Those that follow from the birth date are sent with every Save: the same answer changes nothing.
      return answer === HIDDEN_ANSWER || (await isPassword(answer, hash)) ? hash : hashPassword(answer)
    }),
  )
  return columnsFor(recovery_answers)
}

export const columnsFor = (recovery_answers: (string | null)[]) => ({
  recovery_answers,
  password_recovery: SECURITY_QUESTIONS.map((question, index) => ({
    question,
    answer: recovery_answers[index] ? HIDDEN_ANSWER : '',
  })),
})
