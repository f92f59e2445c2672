/*
 * Holds cleanSvg to exact output from both sides: a harmless drawing comes through as it was, and
 * risky markup leaves just what its table row says.
 */
import { expect, it } from 'vitest'
import { cleanSvg } from './clean-svg'

it('keeps the drawing as it is, marks of an exercise included', () => {
  const drawing =
    '<svg xmlns="http://www.w3.org/2000/svg" id="svg" viewBox="0 0 9 9"><style>.sky &gt; path{fill:url(#blue)}</style>' +
    '<g class="drawsource" data-ans="sun &amp; moon"><linearGradient id="blue"></linearGradient></g>' +
    '<text stroke="#fff">It&apos;s <tspan>big</tspan></text></svg>'
  // The parser decodes the coded apostrophe and it isn't coded again, hence the replacement; trim
  // drops the line break after the leading comment.
  expect(cleanSvg(`<?xml version="1.0"?><!DOCTYPE svg><!-- made by hand -->\n${drawing}`).trim()).toBe(
    drawing.replace('&apos;', "'"),
  )
})

// In the style row, code 112 is the letter p, so the sheet is judged as an import.
it.each([
  ['<script>alert(1)</script>', ''],
  ['<foreignObject><g><script/></g></foreignObject><g/>', '<g></g>'],
  ['<g onclick="alert(1)" id="a"/>', '<g id="a"></g>'],
  ['<use href="https://elsewhere/x.svg#a"/><use xlink:href="#a"/>', '<use></use><use xlink:href="#a"></use>'],
  ['<image href="data:image/svg+xml;base64,AAAA"/>', '<image></image>'],
  ['<path fill="url(//elsewhere/x)" style="stroke:red"/>', '<path style="stroke:red"></path>'],
  ['<style>@im&#112;ort "//elsewhere"</style>', '<style></style>'],
  ['<text>&lt;script&gt;</text>', '<text>&lt;script&gt;</text>'],
])('cleans %s', (markup, clean) => {
  expect(cleanSvg(markup)).toBe(clean)
})
