/*
 * Follows people through a school: learners imported, deleted and brought back, a trainer from
 * pass code to password reset, and staff whose role shrinks. Files are caught as downloads and
 * mails by a local mail server, so their contents can be compared or used in the next step, as
 * with the pass code and the mailed code. The tests change stored accounts and roles, and the
 * order within each matters: a later login, count or refusal depends on what was saved before it.
 */
import { once } from 'node:events'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import type { Page } from '@playwright/test'
import { SMTPServer } from 'smtp-server'
import { accessibilityFaults } from '../accessibility'
import { expect, test as inSchool } from '../school'
import { chooseAction, enterPasscode, importFile, logIn, readPasscode, setCredentials } from '../steps/people'
import { textOf } from '../steps/downloads'
import { choose, field, press, sees } from '../steps/screen'

const mails: { to?: string; message: string }[] = []

/** A school of its own, with a mail server: people come and go in it. */
const test = inSchool.extend({
  serverSettings: [
    // oxlint-disable-next-line no-empty-pattern -- how a fixture says that it needs no other
    async ({}, use) => {
      // Neither login nor encryption is offered, so the school's server can deliver with nothing
      // but an address and a port.
      const mailServer = new SMTPServer({
        disabledCommands: ['AUTH', 'STARTTLS'],
        // The stream has to be read to its end and `done` called, or the sender would wait for an
        // answer. Of several recipients the first is kept.
        async onData(stream, { envelope }, done) {
          mails.push({ to: envelope.rcptTo[0]?.address, message: await text(stream) })
          done()
        },
      })
      const listener = mailServer.listen(0, '127.0.0.1')
      // The chosen port can be read only after the server has begun to listen.
      await once(listener, 'listening')
      await use({ SMTP_URL: `smtp://127.0.0.1:${(listener.address() as AddressInfo).port}` })
      mailServer.close()
    },
    { scope: 'worker' },
  ],
})

async function openUsers(page: Page, tile: string) {
  await page.goto('/#/userslist')
  await press(page, tile)
  await expect(page.getByRole('heading', { name: `Users: ${tile}` })).toBeVisible()
}

/**
 * The wait for the download begins before the action, so even a very quick one is not missed.
 */
async function downloaded(page: Page, action: () => Promise<unknown>) {
  const [download] = await Promise.all([page.waitForEvent('download'), action()])
  return { name: download.suggestedFilename(), text: await textOf(download) }
}

test('learners are imported from the template, refused rows are reported; one is deleted, brought back, and deleted for good', async ({
  page,
  signIn,
}) => {
  await signIn('incharge')
  await openUsers(page, 'Learner')
  const template = await downloaded(page, () => chooseAction(page, 'Download Template'))
  // The template has to be importable just as it was downloaded, sample rows included.
  await importFile(page, template.text)
  await sees(page, 'CSV Uploaded Suceessfully')

  // One row is right and three are wrong in different ways: Tara's gender, Veer's class, which
  // lacks the arrow of "IV->B", and Omar's user name, which is taken.
  const rows = [
    template.text.split('\n')[0],
    ',Isha,,Rao,female,31,12,2016,,,,9,IV->B,isha,mango 5',
    ',Tara,,Sen,girl,,,,,,,,IV->B,tara,x',
    ',Veer,,Pal,male,,,,,,,,IV-B,veer,x',
    ',Omar,,Ali,male,,,,,,,,IV->B,Learner1,x',
  ]
  await importFile(page, rows.join('\r\n'))
  // These faults are found before anything is confirmed. Records count from 1 without the header,
  // so Tara is 2 and Veer 3; Omar is not yet mentioned.
  expect((await downloaded(page, () => press(page, 'Errors'))).text).toBe(
    'Record No.2) Gender is Not Valid,Record No.3) Class is Not Valid',
  )
  // The taken user name comes to light once the import goes ahead. This report numbers its own
  // rows, so Omar, fourth in the file, is 1 here.
  expect(await downloaded(page, () => press(page, 'yes'))).toEqual({
    name: 'error.csv',
    text: 'No,Name,Class,Username,Error Message\n1,Omar  Ali,IV-B,Learner1,Username is already exists\n',
  })

  await choose(page, 'Select Class', 'IV-B')
  await press(page, 'Go')
  // Isha is among these five: the total falls to 4 when she is deleted, returns to 5 when she is
  // activated, and ends at 4.
  await sees(page, 'Total: 5')
  await page.getByLabel('Select Isha Rao').check()
  await press(page, 'delete')
  await press(page, 'Temporary Delete')
  await sees(page, 'Total: 4')
  for (const name of ['Deactivated Users', 'Isha Rao IV-B', 'Activate User', 'Agree']) await press(page, name)
  await sees(page, 'User activated successfully!')
  await press(page, 'Close')
  await sees(page, 'Total: 5')
  await page.getByLabel('Select Isha Rao').check()
  await press(page, 'delete')
  await press(page, 'Permanent Delete')
  // The blanks around the phrase do no harm: the deletion goes through all the same.
  await field(page, 'Enter Text').fill(' delete-users ')
  await press(page, 'OK')
  await sees(page, 'Total: 4')
  const exported = await downloaded(page, () => chooseAction(page, 'Export Users'))
  // The export writes the class with the arrow, the same form that the import accepts.
  expect(exported.text).toContain('Rahul K Joshi,rahul_iv_b@green,,IV->B\n')
  expect(exported.text).not.toContain('Isha')

  await page.goto('/')
  // Capitals in the user name do not matter at login, though the export writes such names in small
  // letters.
  await logIn(page, 'Rahul_V_A', 'Rahul_V_A')
  await sees(page, 'Welcome, Rahul K Joshi')
})

/** As a phone takes it: much too large, and lying on its side, with a mark that says so. */
async function photoHeldUpright(page: Page) {
  // Random pixels hardly compress, which makes the file large. Every fourth byte is the opacity
  // and stays at 255, so no pixel is transparent. What follows the comma of the data URL is the
  // image in base64.
  const noise = await page.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 800, height: 400 })
    const drawing = canvas.getContext('2d')
    const image = drawing?.createImageData(800, 400)
    image?.data.forEach((_, place, bytes) => (bytes[place] = place % 4 === 3 ? 255 : Math.random() * 255))
    if (image) drawing?.putImageData(image, 0, 0)
    return canvas.toDataURL('image/jpeg').split(',')[1] ?? ''
  })
  // The blanks are there for the reader and must go, since decoding stops at the first character
  // that is not hexadecimal.
  const turned = Buffer.from(
    'ffe10022457869660000 4d4d002a00000008 0001 011200030000000100060000 00000000'.replaceAll(' ', ''),
    'hex',
  )
  const photo = Buffer.from(noise, 'base64')
  // A JPEG opens with a marker of two bytes, and other segments have to come after it, so the mark
  // is slipped in between byte 2 and the rest.
  const buffer = Buffer.concat([photo.subarray(0, 2), turned, photo.subarray(2)])
  return { name: 'photo.jpg', mimeType: 'image/jpeg', buffer }
}

test('a new trainer comes in by pass code, proves an address, recovers the password and has it reset', async ({
  page: office,
  browser,
  server,
  signIn,
}, { project }) => {
  test.skip(project.name !== 'phone', 'Once is enough for this long road')
  await signIn('incharge')
  await openUsers(office, 'Trainer')
  await chooseAction(office, 'Add User')
  await field(office, 'First Name*').fill('Nisha')
  await field(office, 'Last Name').fill('Gill')
  // Two addresses are entered, but just the second will be proved later on.
  for (const address of ['Nisha@home.example', 'nisha@school.example']) {
    await office.getByRole('combobox', { name: 'E-mail' }).fill(address)
    await office.keyboard.press('Enter')
  }
  await press(office, 'Save')
  const passcode = await readPasscode(office, 'Nisha Gill')
  await press(office, 'Edit Profile')
  await field(office, 'Designation').fill('Head of English')
  await office.locator('input[type=file]').setInputFiles(await photoHeldUpright(office))
  const avatar = office.getByAltText('Avatar')
  // The picture of 800 by 400 is turned to 400 by 800 and then made smaller by 3.125, which gives
  // 128 by 256. Had the mark been ignored, width and height would be the other way round.
  await expect(avatar).toHaveJSProperty('naturalHeight', 256)
  await expect(avatar).toHaveJSProperty('naturalWidth', 128)
  await office.locator('input[type=file]').setInputFiles('public/statics/dice_1.png')
  await press(office, 'Save')
  const sheet = await downloaded(office, () => chooseAction(office, 'Passcode'))
  // The sheet must carry the very pass code that the page showed. One blank or more may stand
  // between the names.
  expect(sheet.text).toMatch(new RegExp(`Nisha +Gill\\t${passcode}\\n`))
  await sees(office, 'Head of English')
  const picture = office.getByRole('listitem').filter({ hasText: 'Nisha Gill' }).locator('img')
  await expect(picture).toHaveJSProperty('naturalWidth', 128)

  // A page opened from the browser has a context of its own, so the trainer and the in-charge stay
  // signed in side by side.
  const page = await browser.newPage({ baseURL: server, viewport: office.viewportSize() })
  const frames: string[] = []
  // The listener is set before the first visit, because frames of a socket that is already open
  // would be lost. It gathers what the server sends, not what the page sends.
  page.on('websocket', (socket) => socket.on('framereceived', ({ payload }) => frames.push(String(payload))))
  await page.goto('/')
  await enterPasscode(page, passcode)
  // The name is taken, but the form stays open, so a new name is enough afterwards. The blank at
  // the end of the password belongs to it and is typed again at login.
  await setCredentials(page, 'trainer1', 'lotus 3 ')
  await sees(page, 'Username already exists; please use a different username')
  // The dot is dropped, the capital made small and the school added: "Ni.sha" becomes
  // "nisha@green".
  await field(page, 'Set User Name').fill('Ni.sha')
  await press(page, 'Save')
  await sees(page, 'Your user name is nisha@green')
  // The pass code has done its work with the first account and is refused the second time.
  await enterPasscode(page, passcode)
  await sees(page, 'Please enter valid passcode')
  await press(page, 'Cancel')
  await logIn(page, 'nisha', 'lotus 3 ')
  await sees(page, 'Welcome, Nisha Gill')

  await page.goto('/#/view-profile')
  await press(page, 'Edit Profile')
  // This answer is what the recovery of the password asks for further down.
  await field(page, '3. Favourite pet').fill('Sheru')
  expect(await accessibilityFaults(page, 'main')).toEqual([])
  await press(page, 'Save')
  await page.getByText('Contact details').first().click()
  const school = page.getByRole('group', { name: 'nisha@school.example' })
  await school.getByRole('button', { name: 'Verify' }).click()
  await sees(page, 'Enter your OTP sent on your registered email ID')
  // Exactly one mail may have gone out, and to the address whose button was pressed.
  expect(mails.map(({ to }) => to)).toEqual(['nisha@school.example'])
  // The brackets catch the code itself, three capitals, a hyphen and digits, as in ABC-123.
  // Without a matching mail the field gets an empty text, and the mark awaited below does not
  // appear.
  await field(page, 'Enter OTP').fill(/code is ([A-Z]{3}-\d+)/.exec(mails[0]?.message ?? '')?.[1] ?? '')
  await press(page, 'Submit')
  await expect(school.getByRole('img', { name: 'Verified' })).toBeVisible()
  // After a reload the mark can come only from what was stored, not from the state of the page.
  await page.reload()
  await page.getByText('Contact details').first().click()
  await expect(school.getByRole('img', { name: 'Verified' })).toBeVisible()
  // Two addresses, one mark: proving one must not vouch for the other.
  await expect(page.getByRole('img', { name: 'Verified' })).toHaveCount(1)
  expect(await accessibilityFaults(page, 'main')).toEqual([])

  await page.goto('/')
  await press(page, 'Forgot Password')
  await page.getByRole('textbox', { name: 'User Name' }).fill('Nisha')
  await press(page, 'Next')
  await field(page, 'Answer').fill('Sheru')
  await press(page, 'Submit')
  for (const label of ['New Password', 'Confirm New Password']) await field(page, label).fill('tulip 7')
  await press(page, 'Submit')
  await logIn(page, 'nisha', 'tulip 7')
  await sees(page, 'Welcome, Nisha Gill')
  // Finding the question shows that frames were really caught; without that, the check below would
  // pass on an empty list.
  expect(frames.join()).toContain('Favourite pet')
  // The question may travel to the page, but neither its answer nor the fields named here.
  expect(frames.join()).not.toMatch(/Sheru|recovery_answers|"password"|==\./)

  await openUsers(office, 'Trainer')
  await office.getByRole('button', { name: 'Nisha Gill' }).click()
  await press(office, 'Reset Password')
  await press(office, 'YES')
  // Instead of a password the account has a pass code again, so the login that worked a moment ago
  // is now refused.
  await expect(office.getByRole('term').last()).toHaveText('Passcode')
  await page.goto('/#/view-profile')
  await logIn(page, 'nisha', 'tulip 7')
  await sees(page, 'Invalid username or password.')
})

test('staff see no control that would be refused, and no "Users" once their role has lost it', async ({
  page,
  signIn,
}, { project }) => {
  test.skip(project.name !== 'desktop', 'The width plays no part')
  await signIn('staff1')
  await page.getByText('Users', { exact: true }).click()
  await press(page, 'Trainer')
  await expect(page.getByRole('button', { name: 'Kavita Nair' })).toBeVisible()
  // The count is taken after a name from the list is visible; on a page still loading, zero would
  // prove nothing.
  await expect(page.getByRole('main').getByRole('button', { name: /Passcode|Assign|User|delete/ })).toHaveCount(0)

  await signIn('incharge')
  await page.goto('/#/roles')
  await page.getByRole('button', { name: 'staff' }).click()
  await press(page, 'Update Role')
  await page.locator('.q-chip', { hasText: 'manageUser' }).getByRole('button').click()
  await press(page, 'Save')
  // Waiting for the list of roles lets the save finish before somebody else signs in.
  await expect(page.getByRole('heading', { name: 'Roles' })).toBeVisible()

  await signIn('staff1')
  // "Library" shows that the menu is there, so the missing "Users" is due to the role and not to
  // an empty page.
  await sees(page, 'Library')
  await expect(page.getByText('Users', { exact: true })).toHaveCount(0)
})
