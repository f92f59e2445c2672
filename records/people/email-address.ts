/**
 * Tests whether a whole text has the form of an e-mail address, in either case: dotted words or a
 * quoted text, then a domain name or four bracketed numbers.
 */
const WORD = /[^<>()[\]\\.,;:\s@"]+/.source
const DOMAIN = /\[\d{1,3}(\.\d{1,3}){3}\]|([a-z\d-]+\.)+[a-z]{2,}/.source
const ADDRESS = new RegExp(`^(${WORD}(\\.${WORD})*|".+")@(${DOMAIN})$`, 'i')

export const isEmailAddress = (text: string) => ADDRESS.test(text)
