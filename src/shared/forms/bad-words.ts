/** Words that are forbidden in the names on orders. Words that are also real names are left out. */
export const badWords = wordsOf(`
  anal, anus, arse, arsehole, ass, asses, assfucker, asshole, assholes, assmunch, bastard,
  beaner, beaners, biatch, bitch, bitches, bitchin, bitching, blow job, blowjob, bollocks,
  bulldyke, bullshit, bunghole, butthole, chink, clit, cockhead, cocksuck, cocksucked,
  cocksucker, cocksucking, crap, cum, cumshot, cunnilingus, cunt, cuntlick, cuntlicker,
  cuntlicking, darkie, deepthroat, dickhead, dildo, doggiestyle, doggystyle, fag, fagging,
  faggot, fannyfucker, felching, fellatio, fingerfuck, fingerfucked, fingerfucker, fistfuck,
  fistfucked, fistfucker, fistfucking, fisting, fuck, fucka, fucked, fucker, fuckers, fuckhead,
  fuckin, fucking, fuckme, fucks, fudge packer, fudgepacker, fuk, fuks, gangbang, gangbanged,
  gaysex, goatse, goddamn, goddamned, handjob, homo, honkey, horniest, horny, jackoff, jap,
  jigaboo, jism, jizm, jizz, kike, kunilingus, masterbate, masturbate, masturbating, milf, mofo,
  mothafuck, mothafucka, mothafuckaz, mothafucked, mothafucker, mothafuckin, mothafucking,
  motherfuck, motherfucked, motherfucker, motherfuckin, nigga, niggah, niggas, niggaz, nigger,
  niggers, paki, penis, phuk, phuked, phukked, phukking, phuq, pikey, piss, pissed, pisser,
  pisses, pissin, pissing, pissoff, poof, poontang, porn, porno, pussies, pussy, queef, raghead,
  retard, rimjob, rimming, shaggin, shagging, shemale, shit, shitdick, shite, shited, shitfuck,
  shitfull, shithead, shiting, shits, shitted, shitter, shitting, shitty, skank, slanteye, slut,
  sluts, sodomize, spic, spooge, tit, titfuck, tits, titties, titty, towelhead, tranny, twat,
  wank, wanker, wetback, whore, xxx
`);

/** These words stay forbidden even if the CMS allows them. */
export const alwaysBadWords = wordsOf(`
  apeshit, ass-fucker, assclown, assfuck, asshat, asskiss, asskisser, asslick, asslicker,
  assmuncher, asswhore, asswipe, badfuck, bellend, bitchers, bitchez, bitchslap,
  bumblefuck, bumfuck, bunny fucker, buttface, buttfuck, buttfucker, buttfuckers, butthead,
  camslut, camwhore, ching chong, ching chongs, chingchong, chingchongs, clusterfuck,
  cock-sucker, cockface, cocklicker, cockmunch, cockmuncher, cocksmoker,
  cocksucks, crackwhore, cunteyed, cuntfuck, cuntfucker, cunts, cuntsucker, cyberfuck,
  cyberfucked, cyberfucker, cyberfuckers, cyberfucking, datnigga, dickless, dickwad, dickweed,
  dipshit, dog-fucker, dumbass, dumbbitch, dumbfuck, easyslut, facefucker, faggitt, faggs,
  fagots, fags, fastfuck, fatass, fatfuck, fatfucker, fingerfucks, fistfuckers, fistfuckings,
  fistfucks, footfuck, footfucker, freakfuck, freakyfucker, freefuck, fuckable, fuckbag,
  fuckbook, fuckbuddy, fuckedup, fuckface, fuckfest, fuckfreak, fuckfriend, fuckheads, fuckher,
  fuckina, fuckingbitch, fuckings, fuckinnuts, fuckinright, fuckit, fuckknob, fuckmehard,
  fuckmonkey, fuckoff, fuckpig, fucktard, fucktards, fuckwhit, fuckwhore, fuckwit, fuckyou,
  funfuck, gippo, gippos, god-dam, god-damned, golliwog, golliwogs, gook, gook eye, gook eyes,
  gookeye, gookeyes, gookies, gooks, gooky, headfuck, horseshit, jack-off, jackass, jackshit,
  jerk-off, kaffir, kikes, knobhead, mothafuckas, mothafuckers, mothafucks, motherfuckka,
  motherfucks, muthafuckker, mutherfucker, nastybitch, nastyslut, nastywhore, nazi, neonazi,
  nigg, niggahs, niggar, niggaracci, niggars,
  niggerhead, niggerhole, niggor, niggress, niggresses,
  nigguh, nigguhs, niggur, niggurs, nofuckingway, nutfucker, pedo, pedophile, penisfucker,
  pigfucker, prickhead, pussyfucker, rapist, rentafuck, retarded, sambo, sambos, sand nigger,
  sand niggers, sandnigger, sexwhore, shitblimp, shitcan, shiteater, shitey, shitface, shitfaced,
  shitfit, shitfucker, shithapens, shithappens, shithouse, shitings, shitlist, shitola,
  shitstain, shitters, shittings, shortfuck, skankbitch, skankfuck, skankwhore, skankybitch,
  skankywhore, slutt, slutting, slutty, slutwear, slutwhore, snownigger, sonofabitch, sonofbitch,
  spick, spicks, stupidfuck, stupidfucker, timbernigger, titfucker, titfuckin, tittiefucker,
  tittyfuck, tittywank, titwank, towel head, towel heads, twathead, twatty, twobitwhore,
  unfuckable, wanking, wanky, whitenigger, whitey, whiteys, whorefucker, whorehouse,
  williewanker
`);

/**
 * Turns a comma-separated text into an array, one entry per comma-delimited part, in the order of
 * the text. It has to stay a function declaration: both lists above call it while the module
 * loads, and only a hoisted declaration can be called before its own line. As a `const` arrow
 * function down here, it would throw a ReferenceError on import. Letter case, hyphens and
 * duplicates are kept as they are, so an entry has to be written in exactly the form in which it
 * should appear in the array.
 */
function wordsOf(list: string): string[] {
  // Only a comma separates entries, because some of them are phrases: "\n  crap, blow job\n"
  // splits into "\n  crap" and " blow job\n", and trimming gives "crap" and "blow job". Trimming
  // removes the line breaks and the indentation around an entry, but not white space inside it, so
  // a phrase must not be wrapped across two lines. A forgotten comma joins two neighbors into one
  // entry. A comma after the last word, or two in a row, adds an empty entry, and an empty text is
  // contained in every other text.
  return list.split(',').map((word) => word.trim());
}
