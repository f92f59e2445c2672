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

/** Classmates and colleagues know these answers: whoever has many rights does not recover a password by them. */
export const BIRTH_QUESTIONS = SECURITY_QUESTIONS.slice(0, 2)

/** Stands for a stored answer: it is read in its place, and written back it keeps the answer. */
export const HIDDEN_ANSWER = '*******'
