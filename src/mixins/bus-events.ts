/** The events of the EventBus and what they carry. */
export interface BusEvents {
  /** Sign-in: pass code and password recovery lead back to the login form. */
  'back-to-login': []
  /** Somebody wants to leave a running exam. */
  confirmationExamClose: []
  /** The session is about to end: who has something to write down does it now. */
  'before-sign-out': []
  /** The "Words" dialog, or its screen, is to show the word lists (true) or the vocabulary (false). */
  switchforvocabulary: [words: boolean]
  /** Open the live class. */
  gotocolab: []
}
