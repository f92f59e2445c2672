/*
 * Plays through an exercise for an imagined learner and returns the outcome as a log stores it.
 * The caller's knows decides whether something is right; the helpers turn its replies into an
 * answer of the shape the exercise needs and the share of it that is right. outcomeOf repeats this
 * until the share is 1 or the tries run out, and scores each try. Dictations take a path of their
 * own, since a teacher rates them with stars.
 */
import { isOn } from '@records/is-on'
import { ratingScore, ratingWords } from '@records/work/rating'
import type { Attempt, AttemptOutcome } from '@records/work/user-log'
import type { DemoAsset } from '../assets/demo-asset'

/**
 * Also the divisor of the score, so a change alters the worth of later tries.
 */
const TRIES = 3

/** Whether somebody gets the next thing right, at a try counted from 1. */
type Knows = (atTry: number) => boolean

/** What the player records of somebody who goes on until a choice, true-or-false or gap exercise is right. */
export function outcomeOf({ content }: DemoAsset, knows: Knows): AttemptOutcome {
  const { info, epage } = content.content
  const rows = epage.options.content as { answer: unknown }[]
  const key = rows.map(({ answer }) => isOn(answer, [true, 'true']))
  // With two or more right options, or in a true-or-false exercise, each row is judged by itself,
  // even if just one row of the latter is true.
  const isOneChoice = info.asset_type_alias !== 'TF' && key.filter(Boolean).length === 1
  const gaps = info.asset_type_alias === 'FIB' && rows.map(({ answer }) => answer as Alternative[][])

  const userAnswer: Attempt[] = []
  // A try that is fully right ends the loop, so there are one to three attempts.
  for (let atTry = 1, isRight = false; atTry <= TRIES && !isRight; atTry++) {
    const { ans, share } = gaps
      ? fillGaps(gaps, atTry, knows)
      : (isOneChoice ? chooseOne : judgeEach)(key, atTry, knows)
    // Later tries are worth less: a right answer scores "1.00", "0.67" or "0.33" at the first,
    // second or third try, and half of it at the first "0.50". The text is turned back into a
    // number for genericScore, which takes the best try, not the last.
    const score = ((share * (TRIES + 1 - atTry)) / TRIES).toFixed(2)
    // Later tries are quicker: with four rows they take 54, 45 and 42 seconds.
    userAnswer.push({ ans, duration: rows.length * 9000 + 18_000 / atTry, score })
    isRight = share === 1
  }
  return {
    attempts: userAnswer.length,
    userAnswer,
    actualAnswer: gaps ? gaps.map((row) => row.map((gap) => valuesOf(gap, true))) : key,
    genericScore: Math.max(...userAnswer.map(({ score }) => Number(score))),
    isEvaluated: 'auto',
    duration: userAnswer.reduce((sum, { duration }) => sum + duration, 0),
    assetType: { group: 'practice', value: info.asset_type_alias },
  }
}

function chooseOne(key: boolean[], atTry: number, knows: Knows) {
  const others = [...key.keys()].filter((option) => !key[option])
  // Wrong choices move on with each try: if options 0, 2 and 3 are wrong, the first try takes 0
  // and the second 2.
  const chosen = knows(atTry) ? key.indexOf(true) : others[(atTry - 1) % others.length]
  return { ans: key.map((_isRight, option) => option === chosen), share: chosen === key.indexOf(true) ? 1 : 0 }
}

function judgeEach(key: boolean[], atTry: number, knows: Knows) {
  // Whoever doesn't know a row gives the opposite of its key. For the key true, false and the
  // replies yes, no, the answer is true, true and the share 0.5.
  const ans = key.map((answer) => answer === knows(atTry))
  return { ans, share: ans.filter((answer, row) => answer === key[row]).length / key.length }
}

interface Alternative {
  value: string
  status: boolean
}

const valuesOf = (gap: Alternative[], isRight: boolean) =>
  gap.filter(({ status }) => status === isRight).map(({ value }) => value)

/** In each sentence, the gaps up to the first wrong one count. */
function fillGaps(rows: Alternative[][][], atTry: number, knows: Knows) {
  // Asked once for each gap and kept, because knows may reply differently the next time and the
  // answer must agree with the share.
  const known = rows.map((gaps) => gaps.map(() => knows(atTry)))
  const ans = rows.map((gaps, row) => gaps.map((gap, place) => valuesOf(gap, known[row]?.[place] ?? false)[0] ?? ''))
  // The added false stands for the end of the sentence, so a sentence without a mistake counts in
  // full. Known, unknown, known counts 1; with a second sentence of two known gaps the share is 3
  // of 5.
  const counted = known.reduce((sum, gaps) => sum + [...gaps, false].indexOf(false), 0)
  return { ans, share: counted / known.flat().length }
}

/** A dictation for the teacher, as it was handed in and as it came back. */
export function dictationOutcomes({ content }: DemoAsset, knows: Knows): Record<'sent' | 'rated', AttemptOutcome> {
  // A row that isn't known loses its capitals, its full stops and commas, and its first double
  // letter: "Good afternoon, all." becomes "god afternoon all".
  const rows = (content.content.epage.options.content as { text: string }[]).map(({ text }) =>
    knows(1)
      ? { text, stars: 5 }
      : {
          text: text
            .toLowerCase()
            .replace(/(\w)\1/, '$1')
            .replace(/[.,]/g, ''),
          stars: 3,
        },
  )
  const studentEvaluation = ratingWords(rows.map(() => 4))
  const teacherEval = ratingWords(rows.map(({ stars }) => stars))
  const duration = 210_000
  // What both states share. The rated one copies it and replaces the learner's own four-star score
  // by the teacher's.
  const sent: AttemptOutcome = {
    attempts: 1,
    userAnswer: [{ ans: rows.map(({ text }) => [text]), duration, score: 0 }],
    actualAnswer: '',
    studentEvaluation,
    genericScore: ratingScore(studentEvaluation),
    isEvaluated: 'pending',
    duration,
    assetType: { group: 'practice', value: 'DIC' },
  }
  const genericScore = ratingScore(teacherEval)
  const comments = genericScore === 1 ? 'Not one mistake. Well done!' : 'Mind the capitals and the double letters.'
  return { sent, rated: { ...sent, isEvaluated: 'complete', genericScore, teacherEval, comments, teacherRec: null } }
}
