/*
 * Holds what two children say and type, and turns it into the answers that exercises record.
 * handedInBy walks through the texts of one pupil and passes each spoken one to say, which notes a
 * recording and returns its id for the answer. Answers and recordings therefore belong together:
 * the ids in the one are those listed in the other. The caller stores the files under these ids.
 */
import { resolve } from 'node:path'
import type { PageRecordEntry } from '@records/work/user-log'
import { lostKite } from '../assets/books/the-lost-kite'
import type { DemoAsset } from '../assets/demo-asset'
import { myBestDay } from '../assets/note-box/note-box-my-best-day'
import { firstRain } from '../assets/read-along/read-along-the-first-rain'
import { theFinal } from '../assets/recording/context-information-the-final'
import { atTheBookshop } from '../assets/recording/recording-at-the-bookshop'
import { telephoneMessage } from '../assets/typing/dictation-telephone-message'
import { sayItClearly } from '../assets/word-study/words-wave-say-it-clearly'

/** Two children, one sure and one who slips. Their voices are made by `make-media`; "" is what they left out. */
export const pupils = [
  {
    name: 'ishita',
    voice: 'slt',
    sentences: ['Excuse me, how much is this notebook?', 'Thank you. May I have a bag, please?'],
    phrases: ['pouring with rain', 'put off', 'turned up'],
    words: [
      ['sheep', 'ship'],
      ['goat', 'coat', 'rain'],
    ],
    dictation: [
      'Good afternoon, this is the dentist in Station Road.',
      'The apointment for your son is on Thursday at half past ten.',
      'Please ring us if he cannot come.',
    ],
    notes: [
      'I went to <b>Goa</b> with my parents and my little brother. We took the night train.',
      'I liked the beach most, because we built a big castle.',
    ],
    reading:
      'All summer the fields were brown and dry. The cows stood under the trees, and nobody played outside at noon. ' +
      'Then, one afternoon in June, the sky turned dark. A cool wind came over the hills. ' +
      'The first big drops fell on the dusty road. We ran out of the house and danced in the rain. ' +
      'Even Grandfather took off his shoes. ' +
      'The next morning the frogs were singing, and a week later the whole valley was green.',
    pages: [
      'She runs across the field with it. The kite flies higher than the houses.',
      'A monkey shakes the branch, and down comes the kite.',
    ],
  },
  {
    name: 'arjun',
    voice: 'rms',
    sentences: ['Excuse me, how much this notebook is?', 'Thank you. May I have a, a bag, please?'],
    phrases: ['pouring rain', '', 'turn up'],
    words: [
      ['ship', 'ship'],
      ['goat', '', 'rain'],
    ],
    dictation: [
      'good afternoon this is the dentist in station road',
      'the apointment for your sun is on tuesday at half past ten',
      'please ring us if he can not come',
    ],
    notes: ['I go to the farm of my uncle. My cousin was with me.', 'I like the tractor. It is very big.'],
    reading:
      'All summer the fields were brown and dry. The cows, stood under the trees, and nobody played outside. ' +
      'Then, one afternoon in June, the sky turn dark. A cool wind came over the hills. ' +
      'We ran out of the house and, and danced in the rain.',
    pages: [
      'She runs across the field. The kite, flies higher than the horses.',
      'A monkey shake the branch, and down comes the kite.',
    ],
  },
] as const

/** What the player records of a pupil as `ans` of each exercise, and the recordings that are named in it. */
export function handedInBy(pupil: (typeof pupils)[number], newUploadId = () => '') {
  // Filled by say as a side effect while the answers are built, so it is complete only once the
  // map below exists. Without a newUploadId the ids are empty, but texts and files are listed all
  // the same.
  const recordings: { id: string; file: string; text: string }[] = []

  // Returns the id of a new recording, or "" without recording anything where the pupil left
  // something out.
  function say(markup: string): string {
    if (!markup) return ''
    const text = markup.replace(/<[^>]*>/g, '')
    const beginning = text.toLowerCase().match(/\w+/g)?.slice(0, 4).join('-')
    const id = newUploadId()
    recordings.push({ id, text, file: resolve(`server/demo/history/voices/${pupil.name}-${beginning}.mp3`) })
    return id
  }

  // Keys are page numbers counted from 1, while the record below counts places from 0: page 2 is
  // at place 1 and page 7 at place 6. The other six pages stay unvisited.
  const read: Record<number, string> = { 2: pupil.pages[0], 7: pupil.pages[1] }
  const pagesRecord = Array.from({ length: 8 }, (_page, place): PageRecordEntry => {
    const text = read[place + 1]
    return text ? { visitedOn: [yesterday()], recordedAudio: say(text) } : { visitedOn: [], recordedAudio: null }
  })
  // The keys are the asset objects themselves, so a lookup needs the same imported object, not a
  // copy. There is one entry for each row of an exercise. The ids of a row of words lie one array
  // deeper, with null for a word left out, and a note keeps its markup beside its recording.
  const answers = new Map<DemoAsset, unknown[]>([
    [atTheBookshop, pupil.sentences.map((sentence) => [say(sentence)])],
    [theFinal, pupil.phrases.map((phrase) => [say(phrase)])],
    [sayItClearly, pupil.words.map((words) => [words.map((word) => say(word) || null)])],
    [telephoneMessage, pupil.dictation.map((typed) => [typed])],
    [myBestDay, pupil.notes.map((text1) => [{ text1, recording: say(text1) }])],
    [firstRain, [[say(pupil.reading)]]],
    [lostKite, pagesRecord],
  ])
  return { answers, recordings }
}

/** As a reading log writes it: "05-Mar-2021 14:07:09". */
function yesterday(): string {
  // String gives "Fri Mar 05 2021 14:07:09 GMT...", so the weekday is skipped and the next four
  // parts are put in the new order. The time is that of the server's own zone.
  const [, month, day, year, time] = String(new Date(Date.now() - 86_400_000)).split(' ')
  return `${day}-${month}-${year} ${time}`
}
