/*
 * Describes a school as data: its branding, one class and the people in it. The branding starts
 * from the white-label defaults and replaces parts of them. Each nested level is spread again,
 * because an object given without that would drop the defaults beside it. The theme is built on
 * the product theme instead, with three values changed. The class in classes and the divisionId
 * calls for the trainer and the learners must name the same division.
 */
import { productBranding, whiteLabelBranding } from '../school/default-branding'
import { type DemoSchool, divisionId, learners } from './demo-school'

/**
 * One image serves as logo, icon, favicon and small logo. Only the large logo has its own file.
 */
const crest = 'blue-harbour.svg'

/** A second school of the hosted server, under its own name and colours. */
export const blueHarbour: DemoSchool = {
  uuid: '626c7565-2048-4172-826f-757200000002',
  alias: 'BLUE',
  name: 'Blue Harbour School',
  town: 'Kochi',
  logo: crest,
  branding: {
    ...whiteLabelBranding,
    details: {
      ...whiteLabelBranding.details,
      whiteLabel: {
        icon: crest,
        title: 'Blue Harbour',
        favicon: crest,
        large_logo: 'blue-harbour-words.svg',
        small_logo: crest,
      },
    },
    backgroundImage: 'blue-harbour-sea.svg',
    theme: {
      ...productBranding.theme,
      bgcolor: '#1C74B8',
      mainmenu: 'linear-gradient(180deg,#0B4F8A 0,#0B3C6B 73%,#0B3C6B)',
      q_toolbar: '#0B3C6B',
    },
  },
  classes: { VI: ['A'] },
  people: [
    {
      account: 'incharge',
      role: 'Incharge',
      firstname: 'Thomas',
      lastname: 'Varghese',
      gender: 'Male',
      birthday: '1972-06-18',
      designation: 'Principal',
    },
    {
      account: 'admin',
      role: 'Admin',
      firstname: 'Lakshmi',
      lastname: 'Pillai',
      gender: 'Female',
      birthday: '1987-10-22',
      designation: 'System administrator',
    },
    {
      account: 'trainer1',
      role: 'Trainer',
      firstname: 'Asha',
      lastname: 'Mathew',
      gender: 'Female',
      birthday: '1990-03-04',
      designation: 'English teacher',
      class_assigned: [divisionId('VI', 'A')],
    },
    ...learners(divisionId('VI', 'A'), [
      ['learner1', 'Neha', 'Joseph', 'Female', '2015-07-09'],
      ['learner2', 'Rahul', 'Kurian', 'Male', '2014-12-20'],
    ]),
  ],
}
