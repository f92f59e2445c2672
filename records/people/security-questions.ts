/** The questions that a person answers to recover a forgotten password, in the order of `User.password_recovery`. */
export const SECURITY_QUESTIONS = [
  'Birth year',
  'Month of birth',
  'Favourite pet',
  'Favourite cartoon',
  'Favourite subject',
  'Favourite place',
  'Favourite friend',
  "Father's first name",
  "Teacher's first name",
]

/** Stands for a stored answer: it is read in its place, and written back it keeps the answer. */
export const HIDDEN_ANSWER = '*******'
